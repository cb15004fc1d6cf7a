namespace FumbleStar;

/// <summary>Shows growing rings around a loose ball, so that users find it. Some matches also show them around a carried ball.</summary>
public sealed class SonarController : Component
{
    public float pingTime = 1.1f;             // seconds between two rings around the ball
    public float rapidPingTime = 0.25f;       // seconds between two rings around a ball that has just come loose
    public float pingTimeIncreaseRate = 0.4f; // growth of the time from rapidPingTime to pingTime, in seconds per second
    public float pingLifeTime = 0.8f, scaleRate = 1.1f, fadeRate = 1.25f; // lifetime of a ring in seconds; its growth and fading per second

    public Ball ball = null!;
    public Template sonarPingTemplate = null!;

    private float ping;  // current time between two rings, in seconds
    private float pingTimer;

    public void SetRapidPing() => ping = rapidPingTime;

    protected override void OnFrame()
    {
        if (LevelController.instance is not { ballSonar: true } match || ball.rocketActive) return;
        if (ball.Owner is not null && !match.ballSonarWhenPossessed) return;
        ping = MathF.Min(pingTime, ping + pingTimeIncreaseRate * Clock.Delta);
        pingTimer += Clock.Delta;
        if (pingTimer < ping) return;
        pingTimer = 0;
        var ring = sonarPingTemplate.Spawn<SonarPingController>(Transform);
        (ring.lifeTime, ring.scaleRate, ring.fadeRate) = (pingLifeTime, scaleRate, fadeRate);
    }
}

/// <summary>A ring that grows, fades and disappears.</summary>
public sealed class SonarPingController : Component
{
    public float lifeTime;   // seconds until the ring disappears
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
