namespace FumbleStar;

/// <summary>
/// Computer player for training. In place of a behaviour tree, it regularly looks who has the ball and where, and does what its <see
/// cref="TeamBehavior"/> says for that case.
/// </summary>
public sealed class TrainingPartner : Component
{
    public TeamBehavior book = new();
    public AISettings settings = new();

    private PlayerController player = null!;
    private StateBehavior currentBehavior = new();
    private float untilDecision, reactionTime; // seconds

    private static LevelController Match => LevelController.instance!;
    private static Ball? Ball => Match.ball;

    protected override void OnStart() => player = GetComponent<PlayerController>()!;

    protected override void OnFrame()
    {
        if (Match.gameState != GameState.playing || player.isUserControlling) return;
        if ((untilDecision -= Clock.Delta) <= 0) Decide();
        reactionTime -= Clock.Delta;
        Act(Ball?.Owner);
        if (currentBehavior.alwaysFaceBall && !player.isRunning && Ball is { } seen) player.ChangeFacingDirection(DirectionTo(seen.rb.Position.X));
    }

    private void Act(PlayerController? carrier)
    {
        switch (currentBehavior.action)
        {
            case StateBehavior.Action.DefendPosition:
                RunTo(currentBehavior.targetPosition * player.forward.Sign(), MathF.Max(currentBehavior.tolerance, settings.goToZoneDistanceAllowance));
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

    private PlayerStateBehavior OwnBehaviors => (book.dynamicRoles ? player.behavior?.playerIndex : player.playerIndex) switch
    {
        0 => book.player1StateActions,
        1 => book.player2StateActions,
        _ => book.player3StateActions,
    };

    private StateBehavior FindBehavior(PlayerController? carrier, float ballX)
    {
        var own = OwnBehaviors;
        var (defend, midfield, attack) =
            carrier is null ? (own.BallLooseDefendZone, own.BallLooseMidfield, own.BallLooseAttackZone)
            : player.IsOpponent(carrier) ? (own.EnemyPossessionDefendZone, own.EnemyPossessionMidfield, own.EnemyPossessionAttackZone)
            : (own.TeamPossessionDefendZone, own.TeamPossessionMidfield, own.TeamPossessionAttackZone);
        return FieldQuarters.Of(ballX, FieldQuarters.LengthBetweenEnds(Match), player.isPlayer1 ? 1 : 2) switch { <= 1 => defend, < 4 => midfield, _ => attack };
    }

    // --- Actions ---

    private void RunTo(float x, float near)
    {
        if (MathF.Abs(x - player.X) > near) player.Run(DirectionTo(x));
        else StandStill();
    }

    private void StandStill()
    {
        if (player.isRunning) player.StopRun();
    }

    /// <summary>Runs to the carrier, and tackles him while he runs. In front of a standing carrier, the character waits.</summary>
    private void TackleCarrier(PlayerController carrier)
    {
        var (way, speed) = (DirectionTo(carrier.X), carrier.anchorRigidbody.Velocity.X);
        var runs = MathF.Abs(speed) >= settings.minVelocityForTackle;
        RunTo(carrier.X, runs ? settings.minTackleRange : settings.towardsTackleRange);
        var range = speed * way.Sign() < 0 ? settings.towardsTackleRange : settings.awayTackleRange;
        if (!runs || reactionTime > 0 || MathF.Abs(carrier.X - player.X) > range) return;
        reactionTime = World.GameRandom.Range(settings.minWait, settings.maxWait);
        if (World.GameRandom.NextBool(settings.tackleChance / 100f)) player.Tackle();
    }

    private Direction DirectionTo(float x) => x > player.X ? Direction.Right : Direction.Left;
}
