namespace Engine;

/// <summary>
/// Plays sounds for its object: one clip that can be controlled, and any number of one-shot sounds over it. They run in real time, whatever
/// the game's, and end when the source is switched off or destroyed.
/// </summary>
public sealed class AudioSource : Component
{
    private readonly List<Voice> oneShots = [];
    private Voice voice;
    private SoundClip? startedClip;
    private float volume = 1;
    private float pitch = 1;

    /// <summary>What <see cref="Play"/> plays next.</summary>
    public SoundClip? Clip { get; set; }

    /// <summary>The mixer's group that the source belongs to; without one it is heard at the master volume.</summary>
    public MixerGroup? Group { get; set; }

    public bool Loop { get; set; }

    /// <summary>Sources with a higher one keep playing when there are too many sounds.</summary>
    public int Priority { get; set; }

    public float Volume
    {
        get => volume;
        set => voice.SetVolume(volume = value);
    }

    public float Pitch
    {
        get => pitch;
        set => voice.SetPitch(pitch = value);
    }

    /// <summary>True while the clip plays. One-shot sounds don't count.</summary>
    public bool IsPlaying => voice.IsAlive && !voice.IsPaused;

    /// <summary>Seconds into the clip. It stays at the clip's length when the clip has ended by itself.</summary>
    public float Time => voice.IsAlive ? voice.Time : startedClip?.Length ?? 0;

    /// <summary>Plays the clip from its beginning, or goes on with it where it was paused.</summary>
    public void Play()
    {
        if (!ActiveAndEnabled) return;
        if (voice.IsPaused && startedClip == Clip)
        {
            voice.Resume();
            return;
        }
        voice.Stop();
        voice = StartSound(Clip, volume, Loop);
        startedClip = Clip;
    }

    /// <summary>Plays a clip over whatever the source is playing.</summary>
    public void PlayOneShot(SoundClip? clip, float volumeScale = 1)
    {
        if (!ActiveAndEnabled) return;
        oneShots.RemoveAll(static sound => !sound.IsAlive);
        oneShots.Add(StartSound(clip, volume * volumeScale, loop: false));
    }

    public void Pause() => voice.Pause();

    /// <summary>Ends the clip and the one-shot sounds.</summary>
    public void Stop()
    {
        voice.Stop();
        startedClip = null;
        foreach (var sound in oneShots) sound.Stop();
        oneShots.Clear();
    }

    protected override void OnDisable() => Stop();

    private Voice StartSound(SoundClip? clip, float volume, bool loop) =>
        World.Mixer.Play(clip, Group ?? World.Mixer.Master, volume, pitch, loop: loop, priority: Priority);
}
