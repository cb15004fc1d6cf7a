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
        StadiumPicture.Build();
    }

    private static void AddCamera(GameplayController match)
    {
        var mount = new SceneObject("Camera");
        var lens = new SceneObject("Lens", mount.Transform);
        var eye = HomeView.AddCamera(lens);
        (mount.Transform.Position, lens.Transform.LocalPosition) = (HomeView.Position, default);
        match.cameraShake = lens.AddComponent<TransformShaker>();
        match.cameraFollow = mount.AddComponent<CameraFollow>(follow => follow.eye = eye);
    }
}
