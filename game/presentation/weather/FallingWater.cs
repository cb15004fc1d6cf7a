namespace FumbleStar;

/// <summary>Rain or snow: several particle systems that share one strength.</summary>
public sealed class FallingWater : Component
{
    private ParticleSystem[] systems = [];

    private ParticleSystem[] Systems =>
        systems.Length > 0 ? systems : systems = [.. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true)];

    /// <summary>Advances the particles, so that some have already reached the ground when the scene appears.</summary>
    protected override void OnStart()
    {
        foreach (var system in Systems) system.Advance(system.Layer.Life.High);
    }

    /// <summary>Sets the number of particles as a fraction of the effect's full rate.</summary>
    public void SetIntensity(float share)
    {
        foreach (var system in Systems) system.Rate = system.Layer.Rate * share;
    }

    /// <summary>Sets how many particles all systems together emit per second.</summary>
    public void SetRate(float particlesPerSecond) => SetIntensity(particlesPerSecond / Systems.Sum(system => system.Layer.Rate));
}
