namespace FumbleStar;

/// <summary>
/// Steers a character that has the ball. It runs to the end zone. When an opponent comes near, it may step away, jump over the opponent or
/// throw the ball away. When a teammate is far ahead, it may charge a long pass. Chances go from 0 to 1, distances lie along the field,
/// times are seconds.
/// </summary>
public sealed class PassOrRunWithBall : ActionTask
{
    /// <summary>Height above which a rising character may start a somersault.</summary>
    private const float FlipHeight = MatchField.GroundHeight + 2.7f;

    // Distance within which the character may evade an opponent, and the chance that it jumps or throws to do so.
    public Shared<float> evadeDistance = 0, evadeChance = 0;
    public Shared<bool> useEvadeCheckHold = false;                      // true for a pause before the character evades again
    public Shared<float> evadeCheckTimeMin = 0, evadeCheckTimeMax = 0;  // least and most seconds between two evasions
    public Shared<float> evadeJumpChance = 0, evadeJumpMaxDelay = 0;    // chance to jump over the opponent, and longest delay of the jump
    public Shared<float> evadeFlipChance = 0;                           // chance of a somersault during a jump over an opponent

    // Chances to consider a throw when an opponent comes near. The second one is an extra chance near the opponents' end zone.
    public Shared<float> evadeThrowInEnemyHalfChance = 0, evadeThrowInDangerRangeChance = 0;
    public Shared<float> evadeThrowTeammateChance = 0, evadeThrowSpaceChance = 0; // chance to throw with a teammate ahead, and without one

    // In its own half, the character avoids opponents only within this distance of midfield. The other half has no limit.
    public Shared<float> startEvadingAtDistance = 0;
    public Shared<float> minMinEvadeTimePerEvade = 0, maxMinEvadeTimePerEvade = 0, maxEvadeTimePerPeriod = 0, evadeTimePeriod = 0;
    public Shared<int> maxEvadesPerPeriod = 0;

    // Chance of a long pass, least distances to the receiver and to the opponents' end zone, and greatest number of seconds for aiming.
    public Shared<float> throwChance = 0, minLongPassDistance = 0, minDistanceToGoalForLongPass = 0, maxLongPassChargeTime = 0;
    public Shared<float> chargingPassTargetRange = 0;                                     // how near the receiver a pass must land
    public Shared<float> chargingPassEvadeDistance = 0, chargingPassEvadeChance = 0;      // distance and chance to step away while aiming
    public Shared<float> chargingPassForceReleaseDistance = 0;                            // while aiming, throw if an opponent is nearer

    // Within dangerRange of the opponents' end zone, runBackInDangerRangeChance is the chance to step away from an opponent.
    public Shared<float> dangerRange = 0, runBackInDangerRangeChance = 0;
    public Shared<bool> hangBack = false, hangBackRunBackWithBall = false;

    // Nearest opponent and farthest teammate, updated every frame.
    private PlayerController? closestEnemy, farthestTeammate;
    private float closest, farthest;
    private bool teammateAhead;

    // X of the last standing opponent in the list. If all opponents have fallen, X of the last teammate. While this X is positive, the
    // carrier always considers a throw when an opponent comes near.
    private float lastCheckedX;

    // Direction in which the character steps away from an opponent; null if it doesn't.
    private Direction? evadeDirection;
    private float currentEvadeTimer, nextMinEvadeTime;
    private float evadePeriodTimer, evadeTimerPerPeriod;
    private int evadesThisPeriod;
    private float evadeCheckHoldTimer;
    private bool evadeJumped;
    private float chargeTimer;
    private float throwChanceRoll; // random number for throwChance; only a throw renews it, as a new one in each frame would soon succeed

    private float DistanceToGoal => MathF.Abs(GoalX - ThisX);
    private Direction Forward => thisPlayer.forward;

    protected override void OnWake()
    {
        base.OnWake();
        ResetPlans();
        PickEvadeTime();
    }

    private void ResetPlans()
    {
        throwChanceRoll = GameRandom.Value;
        evadeJumped = false;
    }

    private void PickEvadeTime() => nextMinEvadeTime = GameRandom.Range(minMinEvadeTimePerEvade, maxMinEvadeTimePerEvade);

    protected override TaskResult Play()
    {
        if (!MayPlayBall || BallOwner != thisPlayer)
        {
            ResetPlans();
            return TaskResult.Failure;
        }
        if (thisPlayer.throwing.IsArmSwinging) return TaskResult.Success; // once the arm swings, the throw can't be changed
        UpdateEvadePeriod();
        UpdateTeammates();
        UpdateOpponents();
        return ContinueStepAway() ?? (thisPlayer.chargingLongThrow ? Aim() : Evade()) ?? BeginLongPass() ?? RunWithBall();
    }

    private void UpdateEvadePeriod()
    {
        evadePeriodTimer += Clock.Delta;
        if (evadePeriodTimer >= evadeTimePeriod) (evadePeriodTimer, evadeTimerPerPeriod, evadesThisPeriod) = (0, 0, 0);
    }

    private void UpdateTeammates()
    {
        (teammateAhead, farthestTeammate, farthest) = (false, null, 0);
        foreach (var teammate in Teammates)
        {
            if (teammate == thisPlayer) continue;
            lastCheckedX = teammate.X;
            teammateAhead |= IsAhead(lastCheckedX, ThisX);
            var distance = MathF.Abs(lastCheckedX - ThisX);
            if (distance > farthest) (farthestTeammate, farthest) = (teammate, distance);
        }
    }

    private void UpdateOpponents()
    {
        closestEnemy = NearestOpponent(ThisX, out closest);
        foreach (var opponent in Opponents)
            if (!opponent.isRagdolling) lastCheckedX = opponent.X;
    }

    /// <summary>Runs in a direction, or walks if the character takes aim.</summary>
    private void Move(Direction direction)
    {
        if (thisPlayer.isChargingThrow) Press(direction);
        else thisPlayer.Run(direction);
    }

    // --- Stepping away ---

    private bool MayStepAwayHere => thisPlayer.ForwardX > -startEvadingAtDistance;

    private TaskResult? ContinueStepAway()
    {
        if (evadeDirection is not { } direction) return null;
        if (evadeTimerPerPeriod <= maxEvadeTimePerPeriod && currentEvadeTimer <= nextMinEvadeTime && MayStepAwayHere
            && closestEnemy is { } enemy && IsAhead(enemy.X, ThisX))
        {
            currentEvadeTimer += 2 * Clock.Delta; // counts at double speed: stepping away lasts half of nextMinEvadeTime
            evadeTimerPerPeriod += Clock.Delta;
            LogDecision(direction == Direction.Right ? "Evading right" : "Evading left");
            Move(direction);
            return TaskResult.Running;
        }
        PickEvadeTime();
        (evadeDirection, currentEvadeTimer) = (null, 0);
        return null;
    }

    private TaskResult? BeginStepAway()
    {
        if (!WantsToStepAway)
        {
            Move(Forward);
            return null;
        }
        if (DirectionAwayFromEnemy is not { } away) return null;
        evadeDirection = away;
        evadesThisPeriod++;
        return TaskResult.Success;
    }

    /// <summary>
    /// True if the character should step away. Team 2 always does this where it is allowed. Team 1 has limits, and decides partly by
    /// chance.
    /// </summary>
    private bool WantsToStepAway => MayStepAwayHere && (!IsTeam1
        || evadeTimerPerPeriod <= maxEvadeTimePerPeriod
        && (thisPlayer.onGround && DistanceToGoal >= dangerRange || GameRandom.NextBool(runBackInDangerRangeChance)));

    private Direction? DirectionAwayFromEnemy =>
        closestEnemy is null || closestEnemy.X == ThisX ? null : Towards(closestEnemy.X, ThisX);

    // --- Getting past an opponent ---

    private TaskResult? Evade()
    {
        if (useEvadeCheckHold && evadeCheckHoldTimer >= 0)
        {
            evadeCheckHoldTimer -= Clock.Delta;
            return null;
        }
        if (evadeJumped && IsRising && GameRandom.NextBool(evadeFlipChance))
        {
            LogDecision("Evade Flipping");
            thisPlayer.Flip();
            return TaskResult.Running;
        }
        if (closest >= evadeDistance || evadesThisPeriod >= maxEvadesPerPeriod) return null;
        if (GameRandom.NextBool(evadeChance))
        {
            if (GameRandom.NextBool(evadeJumpChance) && TeamController is { evadeJumpAvailable: true }) JumpOver();
            else if (WantsToThrowAway()) return ThrowAway();
            evadeCheckHoldTimer = GameRandom.Range(evadeCheckTimeMin, evadeCheckTimeMax);
        }
        return BeginStepAway();
    }

    private bool IsRising =>
        !thisPlayer.onGround && thisPlayer.anchorRigidbody.Position.Y > FlipHeight && thisPlayer.anchorRigidbody.Velocity.Y > 0;

    private void JumpOver()
    {
        LogDecision("Evade Jumping");
        thisPlayer.Jump(GameRandom.Range(0, evadeJumpMaxDelay));
        evadeJumped = true;
        evadesThisPeriod++;
        if (!IsTeam1) TeamController!.EvadeJump(); // only team 2 has a cooldown for these jumps
    }

    private bool WantsToThrowAway()
    {
        var inDanger = DistanceToGoal < dangerRange;
        var considersThrow = lastCheckedX > 0
            || inDanger && GameRandom.NextBool(evadeThrowInDangerRangeChance)
            || GameRandom.NextBool(evadeThrowInEnemyHalfChance);
        return considersThrow
            && (teammateAhead ? GameRandom.NextBool(evadeThrowTeammateChance) : GameRandom.NextBool(evadeThrowSpaceChance) && !inDanger)
            && GameRandom.NextBool(throwChance);
    }

    private TaskResult ThrowAway()
    {
        evadesThisPeriod++;
        LogDecision("Evade Throwing");
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        thisPlayer.QuickThrow();
        ResetPlans();
        return TaskResult.Success;
    }

    // --- Long passes ---

    private TaskResult? BeginLongPass()
    {
        if (farthestTeammate is not { } receiver || farthest <= minLongPassDistance || !IsAhead(receiver.X, ThisX)) return null;
        if (DistanceToGoal < minDistanceToGoalForLongPass || throwChanceRoll > throwChance) return null;
        throwChanceRoll = GameRandom.Value;
        LogDecision("Start charging long throw");
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        if (!thisPlayer.isChargingThrow)
        {
            thisPlayer.ChargingThrow();
            chargeTimer = 0;
        }
        thisPlayer.StartChargingLongThrow();
        return TaskResult.Success;
    }

    private TaskResult? Aim()
    {
        chargeTimer += Clock.Delta;
        if (closest < chargingPassForceReleaseDistance) return Throw("Forcing throw release due to enemy distance");
        if (WouldReachReceiver) return Throw("Forcing throw release on target");
        if (chargeTimer >= maxLongPassChargeTime) return Throw("Forcing throw release due to max charge time reached");
        if (closest < chargingPassEvadeDistance) return StepAsideWhileAiming();
        if (StaysBack(hangBack)) return KeepBallBack();
        Move(Forward);
        return null;
    }

    private bool WouldReachReceiver =>
        farthestTeammate is { } receiver
        && MathF.Abs(ThrowArcRendererController.LandingOf(thisPlayer).X - receiver.X) <= chargingPassTargetRange;

    private TaskResult Throw(string reason)
    {
        LogDecision(reason);
        thisPlayer.Throw();
        return TaskResult.Success;
    }

    private TaskResult? StepAsideWhileAiming()
    {
        if (!GameRandom.NextBool(chargingPassEvadeChance) || DirectionAwayFromEnemy is not { } away) return null;
        evadesThisPeriod++;
        LogDecision(away == Direction.Left ? "Evading left while charging throw" : "Evading right while charging throw");
        Move(away);
        return TaskResult.Success;
    }

    // --- Running ---

    private TaskResult RunWithBall()
    {
        if (thisPlayer.playerScored) return TaskResult.Success;
        if (!thisPlayer.isChargingThrow && StaysBack(hangBack) && KeepBallBack() is { } result) return result;
        Move(Forward);
        return TaskResult.Success;
    }

    /// <summary>
    /// Runs to the place where the character stays back, and waits there with the ball. Returns null if the character can't run.
    /// </summary>
    private TaskResult? KeepBallBack()
    {
        if (DirectionToWaitingPlace is { } way && (way == Forward || hangBackRunBackWithBall))
        {
            if (!thisPlayer.inputController.CanRun()) return null;
            Move(way);
            return TaskResult.Success;
        }
        thisPlayer.StopRun();
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        return TaskResult.Success;
    }
}
