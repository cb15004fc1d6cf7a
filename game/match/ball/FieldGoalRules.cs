namespace FumbleStar;

/// <summary>
/// When a kick is a field goal: it must come in from the field, through the first zone before the goal and then through the goal
/// itself, in a short time and without dropping between the two.
/// </summary>
internal sealed class FieldGoalRules(Ball ball)
{
    private Direction? approached; // the end whose first zone the kick has passed
    private float left;            // seconds in which the goal must follow
    private float lowest;          // height below which the ball is no longer on its way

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
