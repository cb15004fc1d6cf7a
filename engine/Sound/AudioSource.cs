namespace Engine;

/// <summary>
/// Plays sounds for its object: one clip that can be controlled, and any number of one-shot sounds. They play in real time, also during a
/// pause or slow motion, and fade out when the component is disabled or destroyed.
/// </summary>
public sealed class AudioSource : Component
{
    /// <summary>Seconds in which sounds fade out when the component is disabled or destroyed, such as at the end of a scene.</summary>
    private const float EndFadeSeconds = 0.2f;

    /// <summary>Seconds in which a stopped or replaced sound fades out. Without a fade, words and echoes would break off.</summary>
    private const float StopFadeSeconds = 0.08f;

    private readonly List<PlayingSound> oneShots = [];
    private PlayingSound mainSound;
    private SoundClip? startedClip;
    private float volume = 1;
    private float pitch = 1;

    /// <summary>The clip for the next call of <see cref="Play"/>.</summary>
    public SoundClip? Clip { get; set; }

    /// <summary>The mixer group of the source; null for the master group.</summary>
    public MixerGroup? Group { get; set; }

    public bool Loop { get; set; }

    /// <summary>If too many sounds play at once, those with a lower priority stop first.</summary>
    public int Priority { get; set; }

    public float Volume
    {
        get => volume;
        set => mainSound.SetVolume(volume = value);
    }

    public float Pitch
    {
        get => pitch;
        set => mainSound.SetPitch(pitch = value);
    }

    /// <summary>True while the clip plays. One-shot sounds aren't considered.</summary>
    public bool IsPlaying => mainSound.IsAlive && !mainSound.IsPaused;

    /// <summary>
    /// Position in the clip in seconds. After the clip has ended, it is the length of the clip. Before Play and after Stop, it is 0.
    /// </summary>
    public float Time => mainSound.IsAlive ? mainSound.Time : startedClip?.Length ?? 0;

    /// <summary>Plays the clip, or continues it after a pause.</summary>
    /// <param name="from">Position in seconds at which the clip begins, unless it was paused.</param>
    public void Play(float from = 0)
    {
        if (!ActiveAndEnabled) return;
        if (mainSound.IsPaused && startedClip == Clip)
        {
            mainSound.Resume();
            return;
        }
        mainSound.Stop(StopFadeSeconds);
        mainSound = StartSound(Clip, volume, Loop, -from);
        startedClip = Clip;
    }

    /// <summary>Plays a clip in addition to the sounds that the source is already playing.</summary>
    /// <param name="delay">Seconds until the clip begins.</param>
    public PlayingSound PlayOneShot(SoundClip? clip, float volumeScale = 1, float delay = 0)
    {
        if (!ActiveAndEnabled) return default;
        oneShots.RemoveAll(static sound => !sound.IsAlive);
        oneShots.Add(StartSound(clip, volume * volumeScale, loop: false, delay));
        return oneShots[^1];
    }

    public void Pause() => mainSound.Pause();

    /// <summary>Stops the clip and all one-shot sounds.</summary>
    public void Stop() => Stop(StopFadeSeconds);

    private void Stop(float fadeSeconds)
    {
        mainSound.Stop(fadeSeconds);
        startedClip = null;
        foreach (var sound in oneShots) sound.Stop(fadeSeconds);
        oneShots.Clear();
    }

    protected override void OnDisable() => Stop(EndFadeSeconds);

    private PlayingSound StartSound(SoundClip? clip, float volume, bool loop, float delay = 0) =>
        World.Mixer.Play(clip, Group ?? World.Mixer.Master, volume, pitch, loop, Priority, delay);
}
