namespace FumbleStar;

/// <summary>Sends rings out from a ball that nobody has, so that eyes find it.</summary>
public sealed class SonarController : Component
{
    public float pingTime = 1.1f;             // seconds between two rings
    public float rapidPingTime = 0.25f;       // the same when the ball has just come loose
    public float pingTimeIncreaseRate = 0.4f; // how fast it becomes the usual time again, in seconds a second
    public float pingLifeTime = 0.8f, scaleRate = 1.1f, fadeRate = 1.25f; // of each ring

    public Ball ball = null!;
    public Template sonarPingTemplate = null!;

    private float ping;  // seconds between two rings at present
    private float pingTimer;

    public void SetRapidPing() => ping = rapidPingTime;

    protected override void OnFrame()
    {
        if (LevelController.instance is not { ballSonar: true } match || ball.rocketActive || ball.Owner is not null && !match.ballSonarWhenPossessed) return;
        ping = MathF.Min(pingTime, ping + pingTimeIncreaseRate * Clock.Delta);
        pingTimer += Clock.Delta;
        if (pingTimer < ping) return;
        pingTimer = 0;
        var ring = sonarPingTemplate.Spawn<SonarPingController>(Transform);
        (ring.lifeTime, ring.scaleRate, ring.fadeRate) = (pingLifeTime, scaleRate, fadeRate);
    }
}
