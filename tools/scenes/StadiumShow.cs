namespace Tools;

/// <summary>
/// The scene "stadium": a stadium without a match, chosen with the options --level, --time, --weather and --crowd. The camera moves from
/// one end to the other. The crowd cheers every eight seconds.
/// </summary>
public static class StadiumShow
{
    public const string Name = "stadium";

    public static void Build(Scene scene)
    {
        DirectMatch.Save();
        var settings = new LevelSettings();
        DirectMatch.ApplyChoices(settings);
        DefaultView.AddCamera(new SceneObject("Camera")).Object.AddComponent<CameraPan>(show => show.Fill = settings.crowdFillPercentage);
        var weather = new SceneObject("Weather").AddComponent<WeatherController>(weather => weather.setOnStart = true);
        if (settings.levelWeatherSettings is [var ordered]) weather.weatherCondition = ordered.levelWeatherCondition;
        MatchWeather.Show(weather, Canvas.Create("Overlay").Transform);
        World.Current.Scenes.Load(MatchConfig.StadiumScene, additive: true);
    }

    private sealed class CameraPan : Component
    {
        private const float StillSeconds = 2, PanSeconds = 16, Farthest = 11.5f, CalmSeconds = 4, CheerInterval = 8;

        public int Fill;
        private bool cheering;

        protected override void OnFrame()
        {
            var time = (float)Clock.Time;
            var way = MathF.Max(0, time - StillSeconds) / PanSeconds * MathF.Tau;
            Transform.Position = Transform.Position with { X = MathF.Sin(way) * Farthest };
            var wanted = time % CheerInterval > CalmSeconds;
            if (Clock.FrameCount > 10 && wanted == cheering) return;
            cheering = wanted;
            CrowdController.instance?.crowdFillPercentage = Fill;
            CrowdController.instance?.ChangeCrowdState(cheering ? CrowdGroup.CrowdState.Cheering : CrowdGroup.CrowdState.Normal);
        }
    }
}
