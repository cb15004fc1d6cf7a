namespace FumbleStar;

/// <summary>Lets animations and buttons begin and end an effect.</summary>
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
