namespace FumbleStar;

/// <summary>
/// Detects field goals. A kick must first pass the zone in front of the goal, then the goal itself. Both must happen in a short time,
/// without the ball falling much in between.
/// </summary>
internal sealed class FieldGoalRules(Ball ball)
{
    private Direction? approached; // end of the field whose first zone the kick has passed; null for none
    private float left;            // seconds left to pass the goal
    private float lowest;          // height below which the kick no longer counts

    private static LevelController? Match => LevelController.instance;

    public void Forget() => approached = null;

    public void Enter(string tag)
    {
        switch (tag)
        {
            case "FieldGoalLeftPre": Approach(Direction.Left); break;
            case "FieldGoalRightPre": Approach(Direction.Right); break;
            case "FieldGoalLeft": Pass(Direction.Left); break;
            case "FieldGoalRight": Pass(Direction.Right); break;
        }
    }

    /// <summary>Only kicks of the team that attacks this end count.</summary>
    private void Approach(Direction end)
    {
        if (Match is not { } match || !ball.inKick || ball.Thrower is not { } kicker || kicker.forward != end) return;
        approached = end;
        left = match.levelSetting.fieldGoalCollidersMaxTimer;
        lowest = ball.rb.Position.Y - match.levelSetting.fieldGoalCollidersCancelOnBallDropDistance;
    }

    public void Step()
    {
        if (approached is null) return;
        left -= ball.Clock.PhysicsStep;
        if (left <= 0 || ball.rb.Position.Y < lowest) approached = null;
    }

    private void Pass(Direction end)
    {
        if (approached != end || !ball.inKick) return;
        if (Match is not { gameState: not (GameState.celebrating or GameState.gameEnd) } match) return;
        var kicker = ball.Thrower;
        ball.inKick = false;
        ball.Thrower = null;
        approached = null;
        if (kicker?.forward == end) match.PlayerFieldGoal(end, kicker);
    }
}
