namespace FumbleStar;

/// <summary>Loops a sound, such as that of rain, while its object is active.</summary>
public sealed class LoopingSound : Component
{
    public SoundClip? Clip;

    private AudioSource source = null!;

    protected override void OnWake() =>
        source = Object.AddComponent<AudioSource>(source => (source.Group, source.Clip, source.Loop) = (World.Mixer.Effects, Clip, true));

    protected override void OnEnable() => source.Play();
    protected override void OnDisable() => source.Stop();
}
