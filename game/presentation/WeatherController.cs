namespace FumbleStar;

/// <summary>What falls from the sky. The match says what and how much.</summary>
public sealed class WeatherController : Component
{
    private static WeatherController? present;

    public static WeatherController? instance => present.OrNull();

    public float rainStrength, defaultRainStrength;
    public float groundSnowStrength, defaultGroundSnowStrength;

    public WeatherCondition condition { get; private set; }

    protected override void OnWake() => present = this;

    public void SetWeatherCondition(WeatherCondition condition) => this.condition = condition;
}
