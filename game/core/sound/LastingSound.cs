namespace FumbleStar;

/// <summary>Goes round and round while its object is active: rain on the grass.</summary>
public sealed class LastingSound : Component
{
    public SoundClip? Clip;

    private AudioSource source = null!;

    protected override void OnWake() => source = Object.AddComponent<AudioSource>(source => (source.Group, source.Clip, source.Loop) = (World.Mixer.Effects, Clip, true));
    protected override void OnEnable() => source.Play();
    protected override void OnDisable() => source.Stop();
}
