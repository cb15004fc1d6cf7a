namespace FumbleStar;

/// <summary>
/// Defends against an opponent who has the ball. The nearest character tackles the carrier, and the farthest guards the goal line. Any
/// other may mark the opponent whom the team has chosen.
/// </summary>
public sealed class TacklePlayerWithBall : ActionTask
{
    /// <summary>Distance from the middle of the field at which the last defender guards the goal line.</summary>
    private const float LastDefenderDistance = 13;

    /// <summary>Defenders run to the place where a carrier in the air will come down to this height.</summary>
    private const float LandingHeight = 1;

    /// <summary>Height difference above which a defender jumps at the carrier.</summary>
    private const float MinJumpHeightDifference = 1;

    private const float StandingSpeed = 0.1f; // units a second; slower opponents count as standing

    // Settings for tackles. A carrier who approaches is tackled within tackleDistanceTowards, any other within tackleDistanceAway.
    // Distances lie along the field, except those to the ball.
    public Shared<float> tackleDistanceTowards = 0, tackleDistanceAway = 0;
    public Shared<float> minDistanceToBallToTackle = 0;                      // greatest distance to the ball for a tackle
    public Shared<float> minTackleYPos = 0;                                  // carriers at this height are out of reach from the ground
    public Shared<float> stopChasingDistance = 0;                            // distance at which to wait for an approaching carrier
    public Shared<float> dangerDistance = 0;                                 // carriers this near to the guarded place are tackled at once

    // A defender jumps at a carrier who jumps, after a random delay of jumpDelayMin to jumpDelayMax seconds. In the air, the defender
    // tackles if the height difference is at most jumpForceTackleHeightTolerance.
    public Shared<float> jumpDelayMin = 0, jumpDelayMax = 0, jumpForceTackleHeightTolerance = 0;

    // allowTracking: before a tackle, retreat from a jumping carrier for a few frames. trackOnGround: also retreat from a running one.
    public Shared<bool> allowTracking = false, trackOnGround = false;
    public Shared<float> trackingDistance = 0, maxTrackingTime = 0;
    public Shared<int> minMaxTracksBeforeTackle = 0, maxMaxTracksBeforeTackle = 0;

    // Settings for defenders other than the one who is nearest to the carrier.
    public Shared<float> positionTolerance = 0; // greatest distance of the last defender from the place that it guards
    public Shared<bool> useMarking = false;

    // Position and velocity of the carrier, updated every frame. While the carrier is in the air, target is the landing place.
    private Vector3 target, targetVelocity;
    private bool targetOnGround, outOfReach;
    private float distanceToBall;

    private bool iJumped;         // true from the jump until the tackle
    private bool tracking = true; // true while the character may retreat; false once maxTrackingTime is over, or near the goal line
    private float trackingTimer;
    private int currentHesitationCount, nextMaxHesitations;
    private float jumpTackleRoll;

    private float Distance => MathF.Abs(target.X - ThisX);
    private Direction DirectionToTarget => Towards(ThisX, target.X);

    /// <summary>True if the character stands between the carrier and the end zone that it defends.</summary>
    private bool IsGoalSide => DirectionToTarget == thisPlayer.forward;

    private bool CanTackle => distanceToBall < minDistanceToBallToTackle && TeamMayTackle;

    protected override void OnWake()
    {
        base.OnWake();
        ResetPlans();
    }

    /// <summary>
    /// Allows another jump and more retreats, and picks new random values for both. Called after each tackle and while no opponent has the
    /// ball. The count of retreats is kept, so a defender retreats less and less during a match.
    /// </summary>
    private void ResetPlans()
    {
        (iJumped, tracking, trackingTimer) = (false, true, 0);
        jumpTackleRoll = GameRandom.Value;
        nextMaxHesitations = GameRandom.Range(minMaxTracksBeforeTackle, maxMaxTracksBeforeTackle + 1);
    }

    protected override TaskResult Play()
    {
        if (Ball is null) return TaskResult.Success;
        if (BallOwner is not { } carrier || !thisPlayer.IsOpponent(carrier))
        {
            ResetPlans();
            return ToResult(BallOwner is not null);
        }
        UpdateTarget(carrier);
        var (nearest, farthest) = RankInTeam();
        return nearest ? TackleCarrier() : farthest ? GuardGoalLine() : useMarking ? MarkOpponent() : TaskResult.Success;
    }

    private void UpdateTarget(PlayerController carrier)
    {
        var body = carrier.anchorRigidbody;
        (target, targetVelocity, targetOnGround) = (body.Position, body.Velocity, carrier.onGround);
        outOfReach = target.Y >= minTackleYPos;
        distanceToBall = Vector3.Distance(thisPlayer.anchorRigidbody.Position, Ball!.rb.Position);
        if (!targetOnGround) target = LandingOf(target, targetVelocity, LandingHeight);
        if (MathF.Abs(target.X + LastDefenderDistance * thisPlayer.forward.Sign()) <= dangerDistance) tracking = outOfReach = false;
    }

    /// <summary>
    /// Returns whether this character is the nearest to the carrier, and whether it is the farthest. Fallen teammates don't count.
    /// </summary>
    private (bool Nearest, bool Farthest) RankInTeam()
    {
        var nearest = true;
        PlayerController? farthest = null;
        var longest = 0f;
        foreach (var teammate in Teammates)
        {
            if (teammate.isRagdolling) continue;
            var distance = MathF.Abs(teammate.X - target.X);
            if (distance < Distance) nearest = false;
            if (distance > longest) (farthest, longest) = (teammate, distance);
        }
        return (nearest, farthest == thisPlayer);
    }

    // --- Nearest defender ---

    private TaskResult TackleCarrier()
    {
        JumpAtCarrier();
        if (IsLevelInAir && Distance > trackingDistance && CanTackle)
        {
            behavior?.SetCurrentActionMessage("Tackling target (height)");
            Tackle();
            return TaskResult.Success;
        }
        trackingTimer += Clock.Delta;
        if (trackingTimer >= maxTrackingTime) tracking = false;
        if (!CanTackle) WaitForCarrier();
        else if (WantsToShadow) GiveWay();
        else Attack();
        return TaskResult.Success;
    }

    private void JumpAtCarrier()
    {
        if (target.Y - thisPlayer.anchorRigidbody.Position.Y <= MinJumpHeightDifference || jumpTackleRoll > JumpTackleChance) return;
        jumpTackleRoll = GameRandom.Value;
        thisPlayer.Jump(GameRandom.Range(jumpDelayMin, jumpDelayMax));
        iJumped = true;
    }

    private bool IsLevelInAir => iJumped && MathF.Abs(thisPlayer.anchorRigidbody.Position.Y - target.Y) <= jumpForceTackleHeightTolerance;

    /// <summary>True while the character should retreat from a moving carrier instead of tackling.</summary>
    private bool WantsToShadow =>
        allowTracking && tracking && IsGoalSide && Distance < trackingDistance && targetVelocity.Length() > StandingSpeed
        && (!targetOnGround || trackOnGround) && currentHesitationCount < nextMaxHesitations;

    private void GiveWay()
    {
        currentHesitationCount++;
        thisPlayer.Run(DirectionToTarget.Opposite());
    }

    private void Attack()
    {
        var isComing = IsApproaching(targetVelocity, DirectionToTarget) && Distance <= stopChasingDistance;
        if (isComing) thisPlayer.StopRun();
        else thisPlayer.Run(DirectionToTarget);
        if (!outOfReach && Distance <= (isComing ? tackleDistanceTowards : tackleDistanceAway)) Tackle();
    }

    /// <summary>Returns true if an opponent with this velocity comes nearer.</summary>
    /// <param name="towards">Direction from this character to the opponent.</param>
    private static bool IsApproaching(Vector3 velocity, Direction towards) => velocity.X * towards.Sign() < 0;

    /// <summary>Runs to the carrier, but stands still in front of a carrier who is near. Used while the character can't tackle.</summary>
    private void WaitForCarrier()
    {
        if (IsGoalSide && Distance <= stopChasingDistance) thisPlayer.StopRun();
        else thisPlayer.Run(DirectionToTarget);
    }

    private void Tackle()
    {
        thisPlayer.ChangeFacingDirection(DirectionToTarget);
        thisPlayer.Tackle();
        ResetPlans();
    }

    // --- Other defenders ---

    private TaskResult GuardGoalLine()
    {
        if (DirectionTo(-LastDefenderDistance * thisPlayer.forward.Sign(), positionTolerance) is { } direction)
        {
            if (!thisPlayer.inputController.CanRun()) return TaskResult.Failure;
            thisPlayer.Run(direction);
        }
        else if (!outOfReach && Distance <= tackleDistanceAway && CanTackle) Tackle();
        else thisPlayer.StopRun();
        return TaskResult.Success;
    }

    /// <summary>Guards the opponent whom the team marks: runs to a standing opponent, and away from a moving one.</summary>
    private TaskResult MarkOpponent()
    {
        if (TeamController?.markedPlayer is not { } marked) return TaskResult.Failure;
        var velocity = marked.anchorRigidbody.Velocity;
        var towards = Towards(ThisX, marked.X);
        if (velocity.Length() > StandingSpeed) thisPlayer.Run(towards.Opposite());
        else if (IsApproaching(velocity, towards) && MathF.Abs(marked.X - ThisX) <= stopChasingDistance) thisPlayer.StopRun();
        else thisPlayer.Run(towards);
        return TaskResult.Success;
    }
}
