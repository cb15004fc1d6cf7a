using Orvane.Audio;

namespace FumbleStar;

/// <summary>Breathes, eats popcorn, and is glad of everybody who buys something.</summary>
public sealed class Shopkeeper : InterfaceComponent
{
    private const float BreathTime = 2, Breath = 0.012f, PopcornEvery = 8, CheerTime = 1.2f, CheerHeight = 46;

    private float height;

    protected override void OnStart()
    {
        RectTransform.Pivot = Anchors.Bottom;
        RectTransform.AnchoredPosition -= new Vector2(0, RectTransform.Size.Y / 2);
        height = RectTransform.AnchoredPosition.Y;
        World.Tweens.Value(this, 1, 1 + Breath, BreathTime, tall => Transform.LocalScale = new Vector3(1, tall, 1)).Ease(Curve.InOut).Repeat(thereAndBack: true).OnRealTime();
        StartRoutine(Eat());
        Till.instance.OrNull()?.OnSold.Add(Cheer);
    }

    protected override void OnDestroy() => Till.instance.OrNull()?.OnSold.Remove(Cheer);

    private IEnumerator<Wait> Eat()
    {
        while (true)
        {
            yield return Wait.RealSeconds(PopcornEvery);
            AudioManager.instance?.PlayFromCollection("popcorn");
            Hop(CheerHeight / 5, PopcornEvery / 20);
        }
    }

    private void Cheer(Sale sale) => Hop(CheerHeight, CheerTime);

    private void Hop(float high, float seconds) => World.Tweens.Value(this, 0, MathF.Tau, seconds, phase =>
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { Y = height + high * MathF.Abs(MathF.Sin(phase)) }).OnRealTime();
}
