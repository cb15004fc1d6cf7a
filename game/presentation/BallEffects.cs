namespace FumbleStar;

/// <summary>How the ball looks in flight: it leaves smoke, or fire when there was too much in the throw.</summary>
public sealed class BallEffects : Component
{
    public ParticleSystem? defaultTrail, rocketTrail;

    public bool rocketActive { get; private set; }

    public void EnableDefaultTrail() => Show(defaultTrail);

    public void SetRocketMode()
    {
        if (!rocketActive) SoundController.instance?.BallRocket();
        rocketActive = true;
        Show(rocketTrail);
    }

    /// <summary>Its flight is over.</summary>
    public void ResetEffects()
    {
        rocketActive = false;
        Show(null);
    }

    public void ExplodeBall()
    {
        GameEffectsController.instance?.Explosion(Transform.Position);
        SoundController.instance?.BombExplode();
    }

    private void Show(ParticleSystem? trail)
    {
        foreach (var system in (ReadOnlySpan<ParticleSystem?>)[defaultTrail, rocketTrail])
            if (system is not null && system == trail) system.Play();
            else system?.Stop();
    }
}
