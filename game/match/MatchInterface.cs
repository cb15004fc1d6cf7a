namespace FumbleStar;

/// <summary>What lies over the picture of a match: scores, buttons, panels.</summary>
public static class MatchInterface
{
    public static void Build(GameplayController match, CurrentGame game)
    {
        var canvas = match.hudCanvas = Canvas.Create("HUD");
        AddScoreboard(canvas.Transform);
        game.displays = canvas.Object.AddComponent<ScoreDisplays>();
        match.touchControls = canvas.Object.AddComponent<TouchControlsController>();
        match.GoalPanel = canvas.Object.AddComponent<GoalPanelController>();
    }

    private static void AddScoreboard(Transform parent)
    {
        var board = Widgets.Panel(parent).Sized(900, 96).Pinned(Anchors.Top, 0, 16);
        board.Object.AddComponent<Scoreboard>(scoreboard =>
        {
            (scoreboard.Team1NameTxt, scoreboard.Team1ScoreTxt) = (Text(40, 240), Text(290, 80));
            scoreboard.TimerTxt = Text(380, 150);
            (scoreboard.Team2ScoreTxt, scoreboard.Team2NameTxt) = (Text(540, 80), Text(630, 240));
        });

        Label Text(float left, float width) => Widgets.Caption(board.Transform, "", 30).Pinned(Anchors.Left, left, 0).Sized(width, 60);
    }
}
