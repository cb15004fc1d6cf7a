namespace FumbleStar;

/// <summary>Streaks behind a ball that flies fast, and a puff of dust where it comes down.</summary>
public sealed class BallParticleController : Component
{
    public float velocityCheck = 5;               // slower balls leave no streaks
    public float groundParticleCooldownTime = 1;  // shortest time between two puffs, in seconds

    public Ball ball = null!;
    public ParticleSystem trailParticle = null!, groundParticle = null!;

    private double nextPuff;

    protected override void OnWake()
    {
        trailParticle.Emitting = false;
        Subscribe(ball.OnBallHitGround, Ball_OnBallHitGround);
    }

    protected override void OnFrame() => trailParticle.Emitting = IsInPlay && IsFast(ball.rb.Velocity);

    private bool IsInPlay =>
        LevelController.instance is { gameState: GameState.playing or GameState.touchdown }
        && ball is { physicsActive: true, Owner: null, rocketActive: false };

    /// <summary>True if the ball is fast enough for streaks. Streaks don't start while the ball only rolls.</summary>
    private bool IsFast(Vector3 velocity) => velocity.Length() >= velocityCheck && (trailParticle.Emitting || velocity.Y != 0);

    private void Ball_OnBallHitGround()
    {
        if (Clock.Time < nextPuff) return;
        nextPuff = Clock.Time + groundParticleCooldownTime;
        groundParticle.Play();
    }
}
