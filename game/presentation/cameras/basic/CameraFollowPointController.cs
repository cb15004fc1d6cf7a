namespace FumbleStar;

/// <summary>
/// Target of the simple follow camera: the ball or its carrier. After a throw it waits until the ball has passed the middle of the screen.
/// A Vector2 holds a minimum and a maximum.
/// </summary>
public sealed class CameraFollowPointController : Component
{
    private const float FlightLerpBoost = 0.9f;

    public Camera cam = null!;
    public float lerpSpeed;          // fraction of the remaining distance moved in each physics step
    public Vector2 moveZoneX, moveZoneY;
    public Transform? overrideTarget; // followed in place of the ball

    private Vector3 target;
    private bool followedCarrier;

    /// <summary>True while the camera target waits where the last carrier was.</summary>
    public bool switchingTarget { get; private set; }

    private static LevelController Match => LevelController.instance!;

    public void Reset() { }

    protected override void OnPhysicsStep()
    {
        var (ball, settings) = (Match.ball, Match.levelSetting);
        var owner = ball?.Owner;
        if (overrideTarget.OrNull() is { } wanted) target = wanted.Position;
        else if (ball is not null) ChooseTarget(ball);

        var inFlight = owner is null && ball is { inThrow: true } or { inKick: true };
        var lookAhead = owner is not null ? LookAhead.DirectionOf(owner) * settings.possessionXOffset
            : inFlight ? (ball!.rb.Velocity.X > 0 ? 1 : -1) * settings.inAirXOffset : 0;
        if (switchingTarget) return;
        var x = Math.Clamp(target.X + lookAhead, moveZoneX.X, moveZoneX.Y);
        var y = Math.Clamp(target.Y, moveZoneY.X, moveZoneY.Y);
        var speed = MathF.Min(1, lerpSpeed + (inFlight ? FlightLerpBoost : 0));
        Transform.Position = Vector3.Lerp(Transform.Position, new Vector3(x, y, target.Z), Clock.AdjustToPhysicsRate(speed));
    }

    private void ChooseTarget(Ball ball)
    {
        if (ball.Owner is { } carrier)
        {
            (followedCarrier, switchingTarget, target) = (true, false, carrier.playerBody.Position);
            return;
        }
        if (followedCarrier) followedCarrier = !HasPassedMiddle(ball);
        switchingTarget = followedCarrier;
        if (!switchingTarget) target = ball.rb.Position;
    }

    private bool HasPassedMiddle(Ball ball)
    {
        var (place, speed) = (cam.WorldToScreen(ball.rb.Position).X, ball.rb.Velocity.X);
        var middle = cam.PixelRect.Center.X;
        return speed > 0 && place > middle || speed < 0 && place < middle;
    }
}
