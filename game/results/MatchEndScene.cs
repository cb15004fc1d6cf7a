namespace FumbleStar;

/// <summary>Opens over the field when a match is over: the result, and what to do next.</summary>
public static class MatchEndScene
{
    public const string Name = "MatchEnd";

    public static void Build(Scene scene)
    {
        var game = CurrentGame.Instance;
        var canvas = Canvas.Create("Results", sortingOrder: 100);
        var popup = Widgets.Popup(canvas.Transform, game.winners is null ? "DRAW" : game.winners == LevelController.instance!.team1 ? "VICTORY" : "DEFEAT").Sized(900, 560).Pinned(Anchors.Center);
        Widgets.Caption(popup.Transform, $"{game.Team1Score} : {game.Team2Score}", 96).Pinned(Anchors.Top, 0, 140).Sized(700, 160).Horizontal = HorizontalAlignment.Center;
        Widgets.Button(popup.Transform, "MENU").Pinned(Anchors.LowerLeft, 80, 64).Clicked.Add(LoadingManager.Instance.LoadMenu);
        var again = Widgets.Button(popup.Transform, "PLAY AGAIN", ButtonKind.Primary).Pinned(Anchors.LowerRight, 80, 64);
        again.Clicked.Add(PlayAgain);
        again.Select();
    }

    private static void PlayAgain()
    {
        World.Current.Scenes.Unload(Name);
        LevelController.instance?.ResetGame();
    }
}
