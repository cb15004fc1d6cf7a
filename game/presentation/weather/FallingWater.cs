namespace FumbleStar;

/// <summary>Rain or snow: several particle systems that share one strength.</summary>
public sealed class FallingWater : Component
{
    private ParticleSystem[] systems = [];

    private ParticleSystem[] Systems => systems.Length > 0 ? systems : systems = [.. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true)];

    /// <summary>Whoever arrives finds it falling to the ground already.</summary>
    protected override void OnStart()
    {
        foreach (var system in Systems) system.Advance(system.Layer.Life.High);
    }

    /// <summary>A share of all that the effect can bring.</summary>
    public void SetIntensity(float share)
    {
        foreach (var system in Systems) system.Rate = system.Layer.Rate * share;
    }

    /// <summary>So many births in a second, spread over the systems as the effect does it.</summary>
    public void SetRate(float births) => SetIntensity(births / Systems.Sum(system => system.Layer.Rate));
}
