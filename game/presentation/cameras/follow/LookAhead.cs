namespace FumbleStar;

/// <summary>
/// How far the follow point lies before the carrier or the ball: where he runs, where a throw is about to go, and at a kick-off where
/// the ball will fly.
/// </summary>
internal sealed class LookAhead(CameraFollowPoint point)
{
    /// <summary>One that is smaller than this ends.</summary>
    private const float Nothing = 0.2f;

    private float xOffset;           // how far it should be: right is positive
    private bool returningXOffset;   // back to none
    private float offsetFrom, xOffsetLerpTimer; // from where, and since when, it has changed
    private float kickOffTimer;

    private static LevelController Match => LevelController.instance!;

    /// <summary>How far it is.</summary>
    public float xOffsetT { get; private set; }

    public void Forget()
    {
        (xOffset, xOffsetT) = (0, 0);
        Restart();
    }

    private void Restart() => (offsetFrom, xOffsetLerpTimer) = (xOffsetT, 0);

    public void Step(float seconds)
    {
        FollowPlay();
        FollowKickOff(seconds);
        Change(seconds);
    }

    // --- In play ---

    private void FollowPlay()
    {
        var wanted = point.owner.OrNull() is { } carrier && Match.levelSetting.possessionXOffset != 0 ? WayOf(carrier) * DistanceBefore(carrier) : BeforeFlight();
        returningXOffset = wanted == 0;
        if (wanted == 0 || wanted != xOffset) Restart();
        if (wanted != 0) xOffset = wanted;
    }

    /// <summary>Who takes aim must see where the ball will come down.</summary>
    private float DistanceBefore(PlayerController carrier) =>
        carrier.state == PlayerState.ChargingThrow ? MathF.Max(point.aimingXOffset, Match.levelSetting.possessionXOffset) : Match.levelSetting.possessionXOffset;

    /// <summary>Where the carrier runs, or where a throw is about to go: 1 for right, −1 for left, 0 for nowhere.</summary>
    public static int WayOf(PlayerController carrier)
    {
        var throws = carrier.state == PlayerState.ChargingThrow;
        if (carrier.isRunning && carrier.facingDirection == Direction.Right || throws && carrier.isPlayer1) return 1;
        return carrier.isRunning || throws ? -1 : 0;
    }

    /// <summary>A flight that nobody has looked ahead of yet; otherwise what the thrower was looking at is good enough.</summary>
    private float BeforeFlight()
    {
        if (xOffset != 0 || Match.ball is not { } ball || !(ball.inThrow || ball.inKick || ball.inAir)) return 0;
        return ball.rb.Velocity.X > 0 ? Match.levelSetting.inAirXOffset : -Match.levelSetting.inAirXOffset;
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

    // --- The way there ---

    /// <summary>From where it is: a picture that jumps back to look ahead anew would hurt the eyes.</summary>
    private void Change(float seconds)
    {
        if (returningXOffset)
        {
            var rate = Match.levelSetting.xOffsetReturnRate * point.Clock.UsualSteps;
            xOffsetT = MathF.Abs(xOffsetT) <= Nothing ? 0 : xOffsetT - MathF.CopySign(rate, xOffsetT);
            return;
        }
        xOffsetLerpTimer += seconds;
        xOffsetT = float.Lerp(offsetFrom, xOffset, Maths.Progress(xOffsetLerpTimer, point.xOffsetLerpTime));
    }
}
