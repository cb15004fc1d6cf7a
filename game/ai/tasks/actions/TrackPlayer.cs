namespace FumbleStar;

/// <summary>
/// Shadows the opponent whom this character has chosen: keeps its distance, and may jump when the opponent jumps. Tackles when the opponent
/// or its own end zone is near. When time is up, tackles or, if the opponent is too far away, stops shadowing.
/// </summary>
public sealed class TrackPlayer : ActionTask
{
    /// <summary>
    /// Distance from the middle of the field to a line just in front of the character's own end zone. tackleDistanceToEndZone is measured
    /// from this line.
    /// </summary>
    private const float OwnEndDistance = 14;

    /// <summary>Height difference above which the opponent counts as jumping.</summary>
    private const float MinJumpHeightDifference = 1;

    /// <summary>Height of a standing character's middle above the ground. Added to the place where the opponent will land.</summary>
    private const float StandingHeight = 1;

    // Settings for the distance to the opponent, measured along the field.
    public Shared<float> maxDistance = 0;                                           // distance that the character keeps from the opponent
    public Shared<bool> faceTowardsPlayer = false;
    public Shared<float> forceTackleDistance = 0;                                   // tackle if the opponent is nearer than this
    public Shared<float> tackleDistanceToEndZone = 0;                               // tackle if the own end zone is nearer than this

    // True to jump when the opponent jumps.
    public Shared<bool> matchJumpState = false;
    public Shared<float> minDistanceToMatchJump = 0, jumpDelayMin = 0, jumpDelayMax = 0;
    public bool checkJumpTackleChance = true;   // decide by chance whether to jump with the opponent; if false, always jump
    public float minJumpTackleChance = 0.4f;    // least chance of a jump with the opponent, 0 to 1
    public Shared<bool> forceTackleAtHeightMatchInAir = false;
    public Shared<float> forceTackleHeightTolerance = 0;

    // True to wait where an opponent in the air will land.
    public Shared<bool> predictLandingPosition = false;
    public Shared<float> predictLandingPositionDistance = 0;

    private PlayerState otherState;
    private Vector3? predictedLanding;
    private Vector3 target;

    private float Distance => MathF.Abs(target.X - ThisX);
    private float Height => thisPlayer.anchorRigidbody.Position.Y;

    protected override void OnStart() => predictedLanding = null;

    protected override TaskResult Play()
    {
        if (behavior is not { trackedPlayerController: { } opponent }) return TaskResult.Failure;
        behavior.SetCurrentActionMessage("Tracking target");
        var body = opponent.anchorRigidbody;
        target = predictedLanding is { } landing ? landing + Vector3.UnitY * StandingHeight : body.Position;

        if (Distance < forceTackleDistance) return Tackle("Tackling target (dist)");
        if (behavior.trackingTimer >= behavior.trackingTackleTime) return EndTracking();
        if (matchJumpState && Distance < minDistanceToMatchJump) JumpWith(opponent);
        if (IsLevelInAir(opponent)) return Tackle("Tackling target (height)");
        var predicts = predictLandingPosition && !opponent.onGround && Distance <= predictLandingPositionDistance;
        predictedLanding = predicts ? LandingOf(body.Position, body.Velocity, 0) : null;
        JumpIfTargetIsHigher();
        if (thisPlayer.ForwardX < tackleDistanceToEndZone - OwnEndDistance) return Tackle("Stop tracking (dist to end)");
        KeepDistance(body.Velocity.X);
        return TaskResult.Running;
    }

    private TaskResult Tackle(string reason)
    {
        behavior!.SetCurrentActionMessage(reason);
        behavior.StopTracking();
        thisPlayer.Tackle();
        return TaskResult.Success;
    }

    private TaskResult EndTracking()
    {
        if (Distance < maxDistance) return Tackle("Tackling target (time)");
        behavior!.StopTracking();
        return TaskResult.Success;
    }

    // --- In the air ---

    private void JumpWith(PlayerController opponent)
    {
        var jumps = opponent.state == PlayerState.Jumping && otherState != PlayerState.Jumping;
        otherState = opponent.state;
        if (jumps) Jump();
        JumpIfTargetIsHigher();
    }

    private void JumpIfTargetIsHigher()
    {
        if (target.Y - Height > MinJumpHeightDifference) Jump();
    }

    private void Jump()
    {
        if (checkJumpTackleChance && !GameRandom.NextBool(MathF.Max(minJumpTackleChance, JumpTackleChance))) return;
        behavior!.SetCurrentActionMessage("Jumping with target");
        thisPlayer.Jump(GameRandom.Range(jumpDelayMin, jumpDelayMax));
    }

    private bool IsLevelInAir(PlayerController opponent) =>
        forceTackleAtHeightMatchInAir && !thisPlayer.onGround && !opponent.onGround
        && Distance < minDistanceToMatchJump && Distance < maxDistance && MathF.Abs(Height - target.Y) <= forceTackleHeightTolerance;

    // --- On the ground ---

    /// <summary>
    /// Runs to the opponent, stands still or gives way. It gives way only if it stands between the opponent and its own end zone.
    /// </summary>
    private void KeepDistance(float speed)
    {
        if (target.X == ThisX) return;
        var towards = Towards(ThisX, target.X);
        if (thisPlayer.state != PlayerState.Jumping)
        {
            if (Distance > maxDistance)
            {
                if (speed * towards.Sign() < 0) thisPlayer.StopRun();
                else thisPlayer.Run(towards);
            }
            else if (Distance < maxDistance && towards == thisPlayer.forward) thisPlayer.Run(towards.Opposite());
        }
        if (faceTowardsPlayer) thisPlayer.ChangeFacingDirection(towards);
    }
}
