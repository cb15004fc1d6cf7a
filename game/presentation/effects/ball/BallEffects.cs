namespace FumbleStar;

/// <summary>
/// Effects of the ball: a trail of smoke in flight, fire after an overcharged throw or a powerful kick, and the explosion of a bomb.
/// Matches that are simulated without a picture only use <see cref="rocketActive"/>.
/// </summary>
public sealed class BallEffects : Component
{
    // --- Camera zoom when the ball catches fire ---

    public float rocketZoomInDuration = 0.15f, rocketZoomHoldDuration = 0.35f, rocketZoomOutDuration = 0.5f; // seconds of the zoom's phases
    public float rocketZoomAmount = 2.5f; // degrees by which the view widens when the ball becomes a rocket

    public Ball ball = null!;
    public ParticleSystem? defaultTrail, rocketTrail;

    private Sprite[]? normalFrames; // sprites of the ball without fire, kept while it burns

    public bool rocketActive { get; private set; }

    protected override void OnStart()
    {
        if (GameEffectsController.instance is not null) BallVisuals.Add(ball);
    }

    public void SetRocketMode()
    {
        if (rocketActive) return;
        rocketActive = true;
        ball.orientBallInDirectionOfTravel = true;
        ball.StartRotating();
        CameraEffects.instance?.ZoomFOV(rocketZoomInDuration, rocketZoomAmount, rocketZoomHoldDuration, rocketZoomOutDuration);
        SoundController.instance?.BallRocket();
        Show(rocketTrail);
        if (rocketTrail is null) return;
        ball.Glow(0); // the flames replace the glow
        normalFrames = ball.ballRotationController.frames;
        ball.ballRotationController.SetFrames(BallRotationController.FramesOf("ball-fire"));
    }

    /// <summary>Ends all effects of a flight.</summary>
    public void ResetEffects()
    {
        rocketActive = false;
        Show(null);
        if (normalFrames is null) return;
        ball.ballRotationController.SetFrames(normalFrames);
        normalFrames = null;
    }

    public void EnableDefaultTrail() => Show(rocketActive ? rocketTrail : defaultTrail);

    private void Show(ParticleSystem? trail)
    {
        Switch(defaultTrail, trail);
        Switch(rocketTrail, trail);
    }

    private static void Switch(ParticleSystem? system, ParticleSystem? wanted)
    {
        if (system is null || system.Playing == (system == wanted)) return;
        if (system == wanted) system.Play();
        else system.Stop();
    }

    /// <summary>Shows the explosion of a ball with a bomb in it.</summary>
    public void ExplodeBall()
    {
        GameEffectsController.instance?.ShowTemplateEffect("Explosion", Transform.Position);
        SoundController.instance?.BombExplode();
    }
}
