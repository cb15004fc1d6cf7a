namespace FumbleStar;

/// <summary>
/// The simplest football that makes a match: after the ball, home with it, and now and then a jump, a pass or a tackle. It presses the
/// same buttons as everybody else.
/// </summary>
public sealed class SimplePlay : Component
{
    private const float ThinkingTime = 0.15f;
    private const float PassDistance = 3, TackleDistance = 2.6f, JumpDistance = 2.2f;
    private const float PassChance = 0.08f, LongPassChance = 0.02f, JumpChance = 0.12f, TackleChance = 0.35f;
    private const float LongPassTime = 1;

    public PlayerController character = null!;

    private float untilThought;

    protected override void OnFrame()
    {
        if (LevelController.instance is not { aiActive: true, gameState: GameplayController.GameState.playing } match) return;
        if (character.isUserControlling || !character.IsAnimated || match.ball.OrNull() is not { } ball) return;
        if ((untilThought -= Clock.Delta) > 0) return;
        untilThought = ThinkingTime * World.Chance.Range(0.7f, 1.3f);
        if (character.isChargingThrow) return;
        if (ball.Owner == character) CarryHome(match);
        else if (ball.Owner is null) GoFor(ball.rb.Position.X, chaser: IsNearest(match, ball));
        else if (ball.Owner.isPlayer1 == character.isPlayer1) character.Run(character.forward);
        else Defend(match, ball.Owner);
    }

    private float X => character.anchorRigidbody.Position.X;

    private void CarryHome(LevelController match)
    {
        character.Run(character.forward);
        var threat = match.TeamOf(team2: character.isPlayer1).Exists(opponent => opponent.IsAnimated && IsAhead(opponent, PassDistance));
        if (!threat) return;
        if (World.Chance.Passes(LongPassChance)) StartRoutine(PassFar());
        else if (World.Chance.Passes(PassChance)) character.QuickThrow();
        else if (World.Chance.Passes(JumpChance) && character.inputController.CanJump()) character.Jump();
    }

    private IEnumerator<Wait> PassFar()
    {
        character.ChargingThrow();
        character.StartChargingLongThrow();
        yield return Wait.Seconds(LongPassTime);
        character.Throw();
    }

    private bool IsAhead(PlayerController opponent, float reach) => (opponent.anchorRigidbody.Position.X - X) * character.forward.Sign() is > 0 and var way && way < reach;

    private bool IsNearest(LevelController match, Ball ball)
    {
        var own = MathF.Abs(X - ball.rb.Position.X);
        return !match.TeamOf(!character.isPlayer1).Exists(mate => mate.IsAnimated && MathF.Abs(mate.anchorRigidbody.Position.X - ball.rb.Position.X) < own);
    }

    /// <summary>The nearest one runs all the way, the others stay a little behind.</summary>
    private void GoFor(float x, bool chaser)
    {
        var goal = chaser ? x : x - character.forward.Sign() * 3 * (1 + character.playerIndex);
        if (MathF.Abs(goal - X) > 0.3f) character.Run(goal > X ? Direction.Right : Direction.Left);
        else character.StopRun();
    }

    private void Defend(LevelController match, PlayerController carrier)
    {
        var way = carrier.anchorRigidbody.Position.X - X;
        GoFor(carrier.anchorRigidbody.Position.X, chaser: true);
        if (!character.inputController.CanTackle() || MathF.Abs(way) > TackleDistance || !World.Chance.Passes(TackleChance)) return;
        if (MathF.Abs(way) > JumpDistance && World.Chance.Passes(JumpChance)) character.AIJumpTackle(0.2f, 0.4f);
        else character.Tackle();
    }
}
