namespace FumbleStar;

/// <summary>
/// Animates cards that shoot out of a torn pack. They are face down, but their backs show how rare they are. Then they fly to the
/// counter of the remaining cards.
/// </summary>
internal static class PackCardAnimation
{
    // Real seconds. The cards rise out of the pack for RiseTime and stay for ShowTime. Then each flies to the counter for GatherTime, Pace
    // after the one before it.
    private const float RiseTime = 0.28f, ShowTime = 0.1f, GatherTime = 0.2f, Pace = 0.025f;
    private const float Width = 1250, MostStep = 300, Height = 90, Sag = 34, Tilt = 9, Small = 0.2f, Size = 0.82f;

    /// <param name="counter">Element to which the cards fly.</param>
    public static IEnumerator<Wait> Show(Component owner, Transform stage, Prize[] prizes, Transform counter)
    {
        var (tweens, middle, step) = (owner.World.Tweens, (prizes.Length - 1) / 2f, MathF.Min(MostStep, Width / prizes.Length));
        var backs = Array.ConvertAll(prizes, prize => Create(stage, prize.Rarity));
        for (var i = 0; i < backs.Length; i++)
        {
            var (back, side) = (backs[i].RectTransform, i - middle);
            var height = Height - Sag * side * side * step / MostStep;
            tweens.MoveAnchored(back, new Vector2(side * step, height), RiseTime).Ease(Curve.OutBack).OnRealTime();
            tweens.Turn(back, new Vector3(0, 0, -Tilt * side * step / MostStep), RiseTime).OnRealTime();
            tweens.Scale(back, Size, RiseTime).Ease(Curve.Out).OnRealTime();
        }
        yield return Wait.RealSeconds(RiseTime + ShowTime);
        for (var i = 0; i < backs.Length; i++)
        {
            var back = backs[i];
            tweens.Scale(back.Transform, Small, GatherTime).After(i * Pace).OnRealTime();
            tweens.Move(back.Transform, counter.Position, GatherTime).After(i * Pace).Ease(Curve.In).OnRealTime()
                .Then(() => back.Object.Destroy());
        }
        yield return Wait.RealSeconds(GatherTime);
    }

    private static Image Create(Transform stage, int rarity)
    {
        var back = Back(stage, rarity).Pinned(Anchors.Center);
        back.Transform.LocalScale = new Vector3(Small);
        return back;
    }

    /// <summary>Creates the back of a card.</summary>
    public static Image Back(Transform parent, int rarity)
    {
        var back = Widgets.Picture(parent, $"Shapes/reward/back-{Math.Clamp(rarity, 1, 3)}");
        (back.Object.Name, back.CatchesPointers) = ("Back", false);
        return back;
    }
}
