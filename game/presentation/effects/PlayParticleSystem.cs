namespace FumbleStar;

/// <summary>Lets animations and buttons start and stop a particle system.</summary>
public sealed class PlayParticleSystem : Component
{
    public ParticleSystem? targetParticles;

    public void PlayParticles()
    {
        targetParticles?.Stop();
        targetParticles?.Play();
    }

    public void StopPaticles()
    {
        if (targetParticles is { Playing: true }) targetParticles.Stop();
    }
}
