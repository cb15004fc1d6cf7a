using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Celebrates a won cup or championship: the user's figure leaps into the light with the trophy above its head, and keeps cheering.
/// </summary>
public sealed class TrophyCelebration : InterfaceComponent
{
    private const float LeapTime = 0.6f, CheerTime = 2.5f; // real seconds: of the leap into the light, and from cheer to cheer
    private const int FirstCheers = 2; // number of cheers after which news and other popups may cover the celebration
    private const float LeapHeight = 160, WinnerSize = 540; // pixels: how high the figure leaps, and how tall it is afterwards
    private const float TrophyShare = 0.55f, TrophyHeight = 0.74f; // the trophy's size and height above the ground, relative to the figure
    // Pixels: y of the figure's feet from the page's middle, height of the title's letters, and y of the title from the page's middle.
    private const float FeetHeight = -280, TitleSize = 120, TitleHeight = -235;

    private static readonly Color lightColor = Color.Html("#7a44b8");

    private DrawnPart page = null!;
    private RectTransform winner = null!;

    /// <summary>True when the figure stands in the light. Before that, the user has hardly seen the trophy.</summary>
    public bool HasAppeared { get; private set; }

    /// <summary>True for the first cheers, while news and other popups have to wait.</summary>
    public bool IsNew { get; private set; } = true;

    /// <param name="page">Must have a figure "user" and, in front of it, a button "play".</param>
    /// <param name="behind">Names of parts that the light covers; they are hidden when it has reached full brightness.</param>
    public static TrophyCelebration Play(DrawnPart page, Sprite? trophy, params string[] behind)
    {
        var winner = (RectTransform)page.Figure("user").Transform.Parent!;
        var celebration = page.Object.AddComponent<TrophyCelebration>(celebration =>
            (celebration.page, celebration.winner) = (page, winner));
        celebration.Leap(trophy, behind);
        celebration.Announce();
        celebration.StartRoutine(celebration.Cheer());
        return celebration;
    }

    private void Leap(Sprite? trophy, string[] behind)
    {
        var (whole, height) = ((RectTransform)winner.Parent!, winner.Object.GetComponent<DrawnPlayer>()!.Height);
        var held = Widgets.Icon(winner, "icon-trophy", TrophyShare * height).Pinned(Anchors.Bottom, 0, TrophyHeight * height);
        if (trophy is not null) held.Sprite = trophy;
        held.Object.GetOrAddAnimator("stamp").SetTrigger("Show");

        var light = ScreenBackground.Rays(whole, lightColor);
        light.Transform.SiblingIndex = winner.SiblingIndex;
        var brightness = light.Object.GetOrAddComponent<CanvasGroup>();

        var (from, size) = (winner.AnchoredPosition, winner.LocalScale.X);
        var offset = whole.Rect.Center + new Vector2(0, FeetHeight) - winner.LocalPosition.AsVector2();
        World.Tweens.Value(winner.Object, 0, 1, LeapTime, part =>
        {
            brightness.Alpha = part;
            winner.AnchoredPosition = from + offset * part + new Vector2(0, 4 * LeapHeight * part * (1 - part));
            winner.LocalScale = new Vector3(float.Lerp(size, WinnerSize / height, part));
        }).OnRealTime().Then(() =>
        {
            page.Show(behind, false);
            HasAppeared = true;
        });
        page.Button("play").NeighbourUp = null;
    }

    private void Announce()
    {
        var front = page["play"].Box.Parent!; // drawn in front of the winner
        ConfettiRain.Create(front);
        HeadlineText.Create(front, "CHAMPIONS!", TitleSize).Pinned(Anchors.Center, 0, TitleHeight)
            .Object.GetOrAddAnimator("stamp").SetTrigger("Show");
        AudioManager.instance?.PlayMusicInstance(Resources.Sound("StingerVictory"), 0);
    }

    private IEnumerator<Wait> Cheer()
    {
        for (var cheers = 1; ; cheers++)
        {
            page.Figure("user").Animator.SetTrigger("Cheer");
            yield return Wait.RealSeconds(CheerTime);
            IsNew = cheers < FirstCheers;
        }
    }
}
