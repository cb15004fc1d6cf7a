namespace FumbleStar;

/// <summary>A ring that widens, fades and is gone.</summary>
public sealed class SonarPingController : Component
{
    public float lifeTime;   // seconds
    public float scaleRate;  // units that it grows in a second
    public float fadeRate;   // opacity that it loses in one

    private SpriteRenderer spriteRenderer = null!;
    private float timer;

    protected override void OnWake() => spriteRenderer = GetComponent<SpriteRenderer>()!;

    protected override void OnFrame()
    {
        var t = Clock.Delta;
        spriteRenderer.Size += new Vector2(scaleRate * t);
        spriteRenderer.Color = spriteRenderer.Color.WithAlpha(MathF.Max(0, spriteRenderer.Color.A - fadeRate * t));
        if ((timer += t) >= lifeTime) Object.Destroy();
    }
}
