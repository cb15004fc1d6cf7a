namespace FumbleStar;

/// <summary>
/// Detects field goals. A kick must first pass the zone in front of the goal, then the goal itself. Both must happen in a short time,
/// without the ball falling much in between.
/// </summary>
internal sealed class FieldGoalRules(Ball ball)
{
    private Direction? approachedEnd; // end at which the ball has passed the zone in front of the goal; null before that
    private float timeLeft;           // seconds left in which the ball must pass the goal
    private float lowestHeight;       // height below which the kick no longer counts

    private static LevelController? Match => LevelController.instance;

    public void Reset() => approachedEnd = null;

    public void Enter(string tag)
    {
        switch (tag)
        {
            case "FieldGoalLeftPre": EnterFirstZone(Direction.Left); break;
            case "FieldGoalRightPre": EnterFirstZone(Direction.Right); break;
            case "FieldGoalLeft": EnterGoal(Direction.Left); break;
            case "FieldGoalRight": EnterGoal(Direction.Right); break;
        }
    }

    /// <summary>
    /// Starts the check for a field goal when the ball passes the zone in front of a goal. Ignores kicks by the team that defends this
    /// goal.
    /// </summary>
    private void EnterFirstZone(Direction end)
    {
        if (Match is not { } match || !ball.inKick || ball.Thrower is not { } kicker || kicker.forward != end) return;
        approachedEnd = end;
        timeLeft = match.levelSetting.fieldGoalCollidersMaxTimer;
        lowestHeight = ball.rb.Position.Y - match.levelSetting.fieldGoalCollidersCancelOnBallDropDistance;
    }

    public void Step()
    {
        if (approachedEnd is null) return;
        timeLeft -= ball.Clock.PhysicsStep;
        if (timeLeft <= 0 || ball.rb.Position.Y < lowestHeight) approachedEnd = null;
    }

    private void EnterGoal(Direction end)
    {
        if (approachedEnd != end || !ball.inKick) return;
        if (Match is not { gameState: not (GameState.celebrating or GameState.gameEnd) } match) return;
        var kicker = ball.Thrower;
        ball.inKick = false;
        ball.Thrower = null;
        approachedEnd = null;
        if (kicker?.forward == end) match.PlayerFieldGoal(end, kicker);
    }
}
