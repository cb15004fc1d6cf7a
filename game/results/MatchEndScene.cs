namespace FumbleStar;

/// <summary>Opens over the field when a match is over: the result, and what to do next.</summary>
public static class MatchEndScene
{
    public const string Name = "MatchEnd";

    /// <summary>Above all that belongs to the match.</summary>
    private const int Order = 2000;

    private static readonly Color night = Color.Html("#0d1436");

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("Results", Order).Transform;
        AddShade(canvas);
        var page = Widgets.Layer(canvas, "Result").Object;
        switch (LevelController.instance!.GameType)
        {
            case GameType.League: page.AddComponent<MatchEndLeagueController>(); break;
            default: page.AddComponent<MatchEndOfflineController>(); break;
        }
    }

    private static void AddShade(Transform canvas)
    {
        new SceneObject("Night", canvas).AddComponent<Image>().Filling().Color = night.WithAlpha(0.45f);
        var side = Widgets.Picture(canvas, "shade-side").Filling();
        (side.FlipX, side.Color) = (true, night);
    }
}
