namespace FumbleStar;

/// <summary>A ring that grows, fades and disappears.</summary>
public sealed class SonarPingController : Component
{
    public float lifeTime;   // seconds
    public float scaleRate;  // growth in units per second
    public float fadeRate;   // opacity lost per second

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
