namespace FumbleStar;

/// <summary>
/// Computer player for training, without a behaviour tree. It regularly checks who has the ball and where. Then it performs the action that
/// its <see cref="TeamBehavior"/> lists for that case.
/// </summary>
public sealed class TrainingPartner : Component
{
    public TeamBehavior teamBehavior = new();
    public AISettings settings = new();

    private PlayerController player = null!;
    private StateBehavior currentBehavior = new();
    private float untilDecision, reactionTime; // seconds until the next decision, and until the character may throw or tackle

    private static LevelController Match => LevelController.instance!;
    private static Ball? Ball => Match.ball;

    protected override void OnStart() => player = GetComponent<PlayerController>()!;

    protected override void OnFrame()
    {
        if (Match.gameState != GameState.playing || player.isUserControlling) return;
        if ((untilDecision -= Clock.Delta) <= 0) Decide();
        reactionTime -= Clock.Delta;
        Act(Ball?.Owner);
        if (currentBehavior.alwaysFaceBall && !player.isRunning && Ball is { } ball)
            player.ChangeFacingDirection(DirectionTo(ball.rb.Position.X));
    }

    private void Act(PlayerController? carrier)
    {
        switch (currentBehavior.action)
        {
            case StateBehavior.Action.DefendPosition:
                var tolerance = MathF.Max(currentBehavior.tolerance, settings.goToZoneDistanceAllowance);
                RunTo(currentBehavior.targetPosition * player.forward.Sign(), tolerance);
                break;
            case StateBehavior.Action.ChaseBall when Ball is { inThrow: false } ball:
                RunTo(ball.rb.Position.X, settings.autoRunTargetDistAllowance);
                break;
            case StateBehavior.Action.ChaseEnemy when carrier is not null:
                TackleCarrier(carrier);
                break;
            case StateBehavior.Action.ChaseSpace when carrier is not null && carrier != player:
                RunTo(QuickPass.FindReceivingPosition(carrier), settings.autoRunTargetDistAllowance);
                break;
            case StateBehavior.Action.AttemptPass when carrier == player && reactionTime <= 0:
                player.QuickThrow();
                break;
            default:
                StandStill();
                break;
        }
    }

    private void Decide()
    {
        untilDecision = settings.updateRate;
        var before = currentBehavior;
        currentBehavior = FindBehavior(Ball?.Owner, Ball?.rb.Position.X ?? 0);
        if (currentBehavior != before) reactionTime = World.GameRandom.Range(settings.minWait, settings.maxWait);
        if (World.GameRandom.NextBool(settings.randomJumpChance / 100f)) player.Jump();
    }

    private PlayerStateBehavior OwnBehaviors => (teamBehavior.dynamicRoles ? player.behavior?.playerIndex : player.playerIndex) switch
    {
        0 => teamBehavior.player1StateActions,
        1 => teamBehavior.player2StateActions,
        _ => teamBehavior.player3StateActions,
    };

    private StateBehavior FindBehavior(PlayerController? carrier, float ballX)
    {
        var own = OwnBehaviors;
        var (defend, midfield, attack) =
            carrier is null ? (own.BallLooseDefendZone, own.BallLooseMidfield, own.BallLooseAttackZone)
            : player.IsOpponent(carrier) ? (own.EnemyPossessionDefendZone, own.EnemyPossessionMidfield, own.EnemyPossessionAttackZone)
            : (own.TeamPossessionDefendZone, own.TeamPossessionMidfield, own.TeamPossessionAttackZone);
        var quarter = FieldQuarters.Of(ballX, FieldQuarters.LengthBetweenEnds(Match), player.isPlayer1 ? 1 : 2);
        return quarter switch { <= 1 => defend, < 4 => midfield, _ => attack };
    }

    // --- Actions ---

    private void RunTo(float x, float tolerance)
    {
        if (MathF.Abs(x - player.X) > tolerance) player.Run(DirectionTo(x));
        else StandStill();
    }

    private void StandStill()
    {
        if (player.isRunning) player.StopRun();
    }

    /// <summary>Runs to the carrier. Tackles a running carrier, and waits in front of a standing one.</summary>
    private void TackleCarrier(PlayerController carrier)
    {
        var (direction, speed) = (DirectionTo(carrier.X), carrier.anchorRigidbody.Velocity.X);
        var isRunning = MathF.Abs(speed) >= settings.minVelocityForTackle;
        RunTo(carrier.X, isRunning ? settings.minTackleRange : settings.towardsTackleRange);
        var range = speed * direction.Sign() < 0 ? settings.towardsTackleRange : settings.awayTackleRange;
        if (!isRunning || reactionTime > 0 || MathF.Abs(carrier.X - player.X) > range) return;
        reactionTime = World.GameRandom.Range(settings.minWait, settings.maxWait);
        if (World.GameRandom.NextBool(settings.tackleChance / 100f)) player.Tackle();
    }

    private Direction DirectionTo(float x) => x > player.X ? Direction.Right : Direction.Left;
}

/// <summary>
/// Skill of a <see cref="TrainingPartner"/>. Chances are percentages, distances field units. The game doesn't read fields marked as unused.
/// </summary>
public sealed class AISettings
{
    public float updateRate = 0.5f;                           // seconds between two decisions
    public float autoRunTargetDistAllowance = 0.5f;           // distance at which the character has reached the ball or a pass
    public float goToZoneDistanceAllowance = 0.5f;            // distance at which the character has reached the place that it defends
    public float minWait = 0.1f, maxWait = 0.5f;              // reaction time in seconds before a throw or tackle
    public int randomJumpChance;                              // chance of a random jump at each decision, in percent
    public float EvadeRange;                                  // unused: how near an opponent may come before a carrier jumps
    public int randomThrowChance;                             // unused: chance of an aimed throw in place of a quick one, in percent
    public float chargeThrowSecondMin, chargeThrowSecondMax;  // unused: seconds of aiming
    public float throwPowerMin, throwPowerMax;                // unused: power of an aimed throw
    public int tackleChance;                                  // chance of a tackle at each opportunity, in percent
    public float minVelocityForTackle = 1;                    // speed below which a carrier isn't tackled
    public float towardsTackleRange = 1, awayTackleRange = 1; // tackle distance for carriers who approach, and for all others
    public float minTackleRange = 0.3f;                       // distance to a running carrier at which the character stops
    public float dontTackleDistance = 8;                      // unused: distance beyond which a carrier is ignored
}
