namespace FumbleStar;

/// <summary>What lies over the picture of a match: scores, buttons, panels.</summary>
public static class MatchInterface
{
    /// <summary>The orders of the canvases: panels lie over all that belongs to play.</summary>
    private const int PlayOrder = 0, PanelOrder = 1000;

    public static void Build(GameplayController match, CurrentGame game, UIPlayerController hub)
    {
        var canvas = match.hudCanvas = Canvas.Create("HUD", PlayOrder);
        var place = canvas.Transform;
        match.GoalPanel = GoalPanelController.Create(place, PlayOrder);
        AddKickMeter(place, match.kickOffController!.kickMeter);
        match.touchControls = TouchControlsController.Create(place, hub);
        match.PausePanel = PausePanelController.Create(PanelOrder);
        game.displays = canvas.Object.AddComponent<ScoreDisplays>(displays =>
        {
            displays.board = Scoreboard.Create(place);
            displays.bigScores = BigScores.Create(place);
            displays.fieldGoalCounter = FieldGoalCounter.Create(place);
            displays.banner = WinnerBanner.Create(place);
        });
    }

    private static void AddKickMeter(Transform place, KickMeter meter)
    {
        meter.view = KickMeterView.Create(place);
        meter.view.Tapped.Add(meter.UserSetValue);
    }
}
