namespace FumbleStar;

/// <summary>
/// Computes how far the camera's target lies ahead of the ball or its carrier: in the direction in which the carrier runs or aims, or the
/// ball flies.
/// </summary>
internal sealed class LookAhead(CameraFollowPoint point)
{
    /// <summary>A look-ahead shorter than this snaps to 0 when it shrinks.</summary>
    private const float SnapDistance = 0.2f;

    /// <summary>Seconds by which the camera trails a moving target.</summary>
    private const float CameraLag = 0.7f;

    /// <summary>Smoothing time of <see cref="AimingLead"/> in seconds.</summary>
    private const float AimingLeadTime = 0.5f;

    private float xOffset;           // look-ahead that xOffsetT moves towards, in world units; right is positive
    private bool returningXOffset;   // true while the look-ahead shrinks to 0
    private float startOffset, xOffsetLerpTimer; // look-ahead at the start of the current change, and seconds since then
    private float kickOffTimer;
    private SmoothedVector aimingLead;

    private static LevelController Match => LevelController.instance!;

    /// <summary>Current look-ahead along the field, in world units; right is positive.</summary>
    public float xOffsetT { get; private set; }

    /// <summary>
    /// Distance that a runner who aims a long throw covers within <see cref="CameraLag"/>. Without it, the camera would be too far behind
    /// to show the landing point.
    /// </summary>
    public float AimingLead => aimingLead.Value.X;

    public void Reset()
    {
        aimingLead.Jump(Vector3.Zero);
        (xOffset, xOffsetT) = (0, 0);
        RestartChange();
    }

    private void RestartChange() => (startOffset, xOffsetLerpTimer) = (xOffsetT, 0);

    public void Step(float seconds)
    {
        FollowPlay();
        FollowKickOff(seconds);
        MoveOffset(seconds);
        var aimingSpeed = point.owner.OrNull() is { chargingLongThrow: true } thrower ? thrower.anchorRigidbody.Velocity.X : 0;
        var matchSpeed = point.Clock.Delta / seconds; // below 1 in slow motion, when the thrower covers less until the camera follows
        aimingLead.Follow(new Vector3(aimingSpeed * matchSpeed * CameraLag, 0, 0), AimingLeadTime, seconds);
    }

    // --- In play ---

    private void FollowPlay()
    {
        var carrier = Match.levelSetting.possessionXOffset != 0 ? point.owner.OrNull() : null;
        var wanted = carrier is null ? OffsetForFlight() : DirectionOf(carrier) * DistanceAheadOf(carrier);
        returningXOffset = wanted == 0;
        if (wanted == 0 || wanted != xOffset) RestartChange();
        if (wanted != 0) xOffset = wanted;
    }

    /// <summary>
    /// Look-ahead for a carrier. Larger while the carrier aims, to show where the ball will come down. Before a drop kick it makes room for
    /// the kick meter, as at a kick-off.
    /// </summary>
    private float DistanceAheadOf(PlayerController carrier)
    {
        if (carrier.preparingDropKick) return point.kickOffStatePositionMod;
        var distance = Match.levelSetting.possessionXOffset;
        return carrier.state == PlayerState.ChargingThrow ? MathF.Max(point.aimingXOffset, distance) : distance;
    }

    /// <summary>Direction in which the carrier runs or is about to throw: 1 for right, −1 for left, 0 for none.</summary>
    public static int DirectionOf(PlayerController carrier)
    {
        var throws = carrier.state == PlayerState.ChargingThrow || carrier.preparingDropKick;
        if (carrier.isRunning && carrier.facingDirection == Direction.Right || throws && carrier.isPlayer1) return 1;
        return carrier.isRunning || throws ? -1 : 0;
    }

    /// <summary>
    /// Returns the look-ahead in the direction in which the ball flies. Returns 0 if the ball doesn't fly, or if the camera already looks
    /// farther ahead in this direction, such as for the thrower.
    /// </summary>
    private float OffsetForFlight()
    {
        if (Match.ball is not { } ball || !(ball.inThrow || ball.inKick || ball.inAir)) return 0;
        var ahead = ball.rb.Velocity.X > 0 ? Match.levelSetting.inAirXOffset : -Match.levelSetting.inAirXOffset;
        return xOffset * ahead <= 0 || xOffset == ahead ? ahead : 0;
    }

    // --- At a kick-off ---

    private void FollowKickOff(float seconds)
    {
        if (Match.gameState != GameState.kickoff)
        {
            kickOffTimer = 0;
            return;
        }
        kickOffTimer += seconds;
        if (point.kickOffStatePositionMod <= 0 || Match.kickOffController is not { } kickOff) return;
        var offset = kickOff.kickMeter.powerSet
            ? point.runUpPositionMod
            : point.kickOffStatePositionMod * Maths.Progress(kickOffTimer, point.kickOffStatePositionModTime);
        if (point.kickOffStatePositionModScalesWithCameraZPosition) offset *= ShareOfFarthestView;
        xOffset = kickOff.team2KickingOff ? -offset : offset;
        returningXOffset = false;
    }

    private float ShareOfFarthestView => point.kickOffStatePositionScaleMaxCameraZ == 0 ? 0
        : MathF.Abs(CameraEffects.instance?.positionModifier.Z ?? 0) / point.kickOffStatePositionScaleMaxCameraZ;

    // --- Smoothing ---

    /// <summary>Moves the look-ahead towards its target value. Starts at the current value, so that the picture doesn't jump.</summary>
    private void MoveOffset(float seconds)
    {
        if (returningXOffset)
        {
            var change = Match.levelSetting.xOffsetReturnRate * Clock.DefaultPhysicsRate * seconds;
            xOffsetT = MathF.Abs(xOffsetT) <= MathF.Max(SnapDistance, change) ? 0 : xOffsetT - MathF.CopySign(change, xOffsetT);
            return;
        }
        xOffsetLerpTimer += seconds;
        xOffsetT = float.Lerp(startOffset, xOffset, Maths.Progress(xOffsetLerpTimer, point.xOffsetLerpTime));
    }
}
