using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Shows what happens with a won item that the user already had. Player cards fill the bar to the next level; useless items become cash.
/// </summary>
internal static class DuplicateAnimation
{
    // Real seconds. After StartDelay, each card flies to the player's progress bar for FlightTime, FlightPace after the one before it. The
    // bar fills in FillTime.
    private const float StartDelay = 0.3f, FlightTime = 0.25f, FlightPace = 0.07f, FillTime = 0.5f;
    private const int MostCards = 6; // greatest number of cards that fly to the bar

    /// <summary>Starts the animation. It ends early if the page is destroyed, or if the panel of the progress bar is hidden.</summary>
    public static void Start(DrawnPart page, Prize prize)
    {
        var (progress, isSold) = (page["gain"], prize.Converted > 0);
        progress.Object.SetActive(!isSold);
        var stage = (isSold ? page : progress).Object.GetOrAddComponent<CanvasGroup>();
        stage.StartRoutine(isSold ? TurnIntoCash(page["swapped"], prize) : FillBar(stage, progress, prize));
    }

    private static IEnumerator<Wait> TurnIntoCash(DrawnPart panel, Prize prize)
    {
        panel.Picture("pile").Sprite = RewardCardController.PileOf(prize.Converted, coins: false);
        panel.Text("cash").Text = "";
        yield return Wait.RealSeconds(StartDelay);
        panel.Object.SetActive(true);
        panel.Object.GetOrAddAnimator("panel").SetTrigger("Show");
        AudioManager.instance?.PlayFromCollection("till");
        panel.Text("cash").Text = $"+{prize.Converted}";
    }

    private static IEnumerator<Wait> FillBar(Component stage, DrawnPart panel, Prize prize)
    {
        var ((level, now, step), before) = (prize.Progress, prize.CardsBefore);
        var (old, added) = (panel.Picture("old-fill"), panel.Picture("new-fill"));
        var needed = Math.Max(1, step?.Quantity ?? now);
        foreach (var fill in (ReadOnlySpan<Image>)[old, added])
            (fill.Style, fill.FillAmount) = (ImageStyle.FilledHorizontal, MathF.Min(1, (float)before / needed));
        old.Enabled = true;
        panel.Text("level").Text = $"LEVEL {level}";
        panel.Text("more").Text = step is null ? "AS GOOD AS IT GETS"
            : now >= needed ? $"READY FOR LEVEL {step.Level}!"
            : $"{needed - now} MORE FOR LEVEL {step.Level}";
        Count(before);
        var moves = panel.Object.GetOrAddAnimator("training");
        moves.SetTrigger("Normal");
        yield return Wait.RealSeconds(StartDelay);

        for (var i = 0; i < Math.Min(prize.Quantity, MostCards); i++) stage.StartRoutine(Fly(i));
        yield return Wait.RealSeconds(FlightTime);
        moves.SetTrigger("Fill");
        stage.World.Tweens.Value(added, before, now, FillTime, cards =>
        {
            added.FillAmount = MathF.Min(1, cards / needed);
            Count((int)MathF.Round(cards));
        }).Ease(Curve.Out).OnRealTime();
        yield return Wait.RealSeconds(FillTime);
        if (now < needed || step is null)
        {
            old.FillAmount = added.FillAmount;
            yield break;
        }
        old.Enabled = false;
        if (before >= needed) yield break;
        panel.Text("level").Text = "LEVEL UP!";
        moves.SetTrigger("LevelUp");
        AudioManager.instance?.PlayFromCollection("cardLevel");

        void Count(int cards) => panel.Text("count").Text = $"{cards} / {needed}";

        IEnumerator<Wait> Fly(int number)
        {
            yield return Wait.RealSeconds(number * FlightPace);
            var card = Widgets.Icon(panel.Box, "Store/icon-cards", 110).Pinned(Anchors.Center, -620, 0);
            var bar = new Vector2(panel.Box.Size.X * (MathF.Min(1, (float)before / needed) - 0.5f) * 0.86f, 15);
            stage.World.Tweens.Scale(card.Transform, 0.5f, FlightTime).OnRealTime();
            try
            {
                yield return Wait.For(stage.World.Tweens.MoveAnchored(card.RectTransform, bar, FlightTime).Ease(Curve.In).OnRealTime());
            }
            finally
            {
                card.Object.Destroy();
            }
            AudioManager.instance?.PlayNote("prizeMark", number);
        }
    }
}
