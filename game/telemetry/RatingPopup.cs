using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Popup that asks for a rating of one to five stars. Any rating opens the game's store page, or the feedback screen if there is no store.
/// </summary>
public sealed class RatingPopup : PopupView
{
    private const int StarCount = 5;
    private const float OpeningDelay = 1;                        // seconds in which other popups may open first
    private const float RaisedBy = 14;                           // pixels by which the highlighted star rises
    private static readonly Vector2 fingerOffset = new(-2, -96); // pixels from the star's centre to the drawn finger

    private readonly DrawnPart[] stars = new DrawnPart[StarCount];
    private float height;
    private int rating, highlighted = -1;

    protected override string Drawing => "rating";
    protected override Control InitialFocus => Page.Button("star-1");

    /// <summary>Opens the popup if the last match has made it due. It waits until all news and rewards have been shown.</summary>
    public static void AskIfDue(UserNotificationManager news)
    {
        if (GameSettings.Instance.Bools.Remove(FS2Settings.RATING_DUE, out var due) && due) news.StartRoutine(Ask());

        IEnumerator<Wait> Ask()
        {
            yield return Wait.RealSeconds(OpeningDelay);
            yield return Wait.For(() => news.IsIdle && news.Banners.AllSeen);
            MenuPopupManager.instance!.Open<RatingPopup>();
        }
    }

    protected override void Build()
    {
        height = Page["star-1"].Box.AnchoredY;
        Page.Show("tap", false);
        for (var i = 0; i < StarCount; i++)
        {
            var (star, number) = (stars[i] = Page[$"star-{i + 1}"], i + 1);
            star.Picture().CatchesPointers = true;
            Widgets.AddControl<Button>(star.Object, button =>
            {
                button.Looks.Add(new HighlightChangeCallback(on => Highlight(number - 1, on)));
                button.Clicked.Add(() => SetRating(number));
                button.NeighbourDown = Page.Button("rate"); // the nearest button below some stars would be NOT NOW
            });
        }
        SetRating(0);
        Page.Button("rate").Clicked.Add(Rate);
        Page.Button("not-now").Clicked.Add(OnCancel);
        Page.Button("close").Clicked.Add(() => Leave(forGood: true));
    }

    /// <summary>Raises the highlighted star, and shows a finger that taps it.</summary>
    private void Highlight(int star, bool on)
    {
        var box = stars[star].Box;
        box.AnchoredY = height + (on ? RaisedBy : 0);
        if (on) (highlighted, Page["tap"].Box.AnchoredPosition) = (star, box.AnchoredPosition + fingerOffset);
        else if (highlighted == star) highlighted = -1; // if another star is highlighted already, the drawn finger stays there
        Page.Show("tap", highlighted >= 0);
    }

    private void SetRating(int number)
    {
        rating = number;
        for (var i = 0; i < StarCount; i++)
            stars[i].Picture().Sprite = Widgets.Sprite(i < number ? "Steps/star-big" : "Steps/star-big-off");
        Page.Button("rate").Interactable = number > 0;
        if (number == 0) return;
        AudioManager.instance?.PlayNote("ratingStar", number - 1);
        World.Tweens.Value(this, 1.25f, 1, 0.25f, size => stars[number - 1].Box.LocalScale = new Vector3(size))
            .Ease(Curve.OutBack).OnRealTime();
    }

    private void Rate()
    {
        Leave(forGood: true);
        if (Uri.TryCreate(ServiceSettings.Current.storeAddress, UriKind.Absolute, out var store)) PlatformServices.OpenPage?.Invoke(store);
        else FeedbackView.Open(rating);
    }

    public override void OnCancel() => Leave(forGood: false);

    private void Leave(bool forGood)
    {
        RatingPromptCounter.Close(forGood);
        Close();
    }
}
