namespace FumbleStar;

/// <summary>What spectators see and hear of a match: the stadium, the camera, the sounds.</summary>
public static class MatchStage
{
    public static void Build(GameplayController match)
    {
        AddCamera(match);
        new SceneObject("Sounds").AddComponent<SoundController>();
        new SceneObject("Commentary").AddComponent<CommentaryController>();
        new SceneObject("Crowd").AddComponent<CrowdController>();
        new SceneObject("Weather").AddComponent<WeatherController>();
        new SceneObject("Effects").AddComponent<GameEffectsController>();
        new SceneObject("Faces").AddComponent<ExpressionController>();
        StadiumPicture.Build(match.cameraFollow!.Transform);
        match.team1Marker = AddMarker("Team 1 marker", "#ffc531");
        match.team2Marker = AddMarker("Team 2 marker", "#1fb4dc");
    }

    private static void AddCamera(GameplayController match)
    {
        var mount = new SceneObject("Camera").At(0, 0.9f, -10);
        var lens = new SceneObject("Lens", mount.Transform);
        match.cameraShake = lens.AddComponent<TransformShaker>();
        match.cameraFollow = mount.AddComponent<CameraFollow>(follow => follow.eye = lens.AddComponent<Camera>(eye => eye.Orthographic = true));
    }

    private static TargetMarker AddMarker(string name, string color)
    {
        var marker = new SceneObject(name);
        marker.AddComponent<TextRenderer>(arrow => (arrow.Text, arrow.Size, arrow.SortingOrder, arrow.Color) = ("\u25bc", 0.3f, 4000, Color.Html(color)));
        return marker.AddComponent<TargetMarker>();
    }
}
