namespace Engine;

/// <summary>
/// Mixes all playing clips to a stereo signal. The sound device or a recorder sets <see cref="HasOutput"/> and calls <see cref="Render"/>.
/// The sound device does so on a thread of its own, the audio thread. All other members are for the main thread.
/// </summary>
public sealed class Mixer
{
    public const int SampleRate = 44100;

    /// <summary>Audio frames that are mixed at a time, about 6 ms. Volume changes are smoothed over the same time.</summary>
    internal const int Chunk = 256;

    /// <summary>
    /// The most sounds that can play at once. A further sound replaces the least important one, but never one of higher priority.
    /// </summary>
    public const int MostSounds = 64;

    /// <summary>Seconds in which all sounds fade out when the mixer is paused, and fade in afterwards.</summary>
    public const float PauseFadeSeconds = 0.15f;

    /// <summary>More channels than sounds, so that replaced sounds can fade out.</summary>
    private readonly MixerChannel[] channels = new MixerChannel[MostSounds + 32];

    private readonly MixerGroup[] groups;
    private readonly Resampler reader = new();
    private readonly Limiter limiter = new();
    private readonly float[] left = new float[Chunk];
    private readonly float[] right = new float[Chunk];
    private long soundCount;
    private float pauseGain = 1; // changes gradually to 0 during a pause; only for the audio thread
    private volatile bool paused;

    public Mixer()
    {
        for (var i = 0; i < channels.Length; i++) channels[i] = new MixerChannel();
        Master = new MixerGroup("Master");
        Music = new MixerGroup("Music", Master);
        Effects = new MixerGroup("Effects", Master);
        Commentary = new MixerGroup("Commentary", Master);
        groups = [Master, Music, Effects, Commentary];
    }

    public MixerGroup Master { get; }
    public MixerGroup Music { get; }
    public MixerGroup Effects { get; }
    public MixerGroup Commentary { get; }

    /// <summary>Raised for every sound that starts, with its group and volume.</summary>
    public readonly Listeners<SoundClip, MixerGroup, float> SoundStarted = new();

    /// <summary>Set by the caller of <see cref="Render"/>. While it is false, sounds advance without being mixed.</summary>
    public bool HasOutput { get; set; }

    /// <summary>True to fade out and halt all sounds. They continue where they stopped.</summary>
    public bool Paused { get => paused; set => paused = value; }

    /// <summary>Sets a group's volume, in decibels, by the name of its volume parameter, such as "MusicVolume".</summary>
    public void SetParameter(string name, float decibels)
    {
        var group = Array.Find(groups, group => group.VolumeParameter == name)
            ?? throw new ArgumentException($"The mixer has no parameter \"{name}\".", nameof(name));
        group.Volume = decibels;
    }

    /// <summary>
    /// Starts to play a clip. If the clip is null, or <see cref="MostSounds"/> sounds of higher priority are playing, returns a sound that
    /// has already ended.
    /// </summary>
    /// <param name="pitch">Factor for the speed, which also changes the pitch: 2 is an octave higher.</param>
    /// <param name="loop">Repeats the clip between its loop points until it is stopped.</param>
    /// <param name="priority">If too many sounds play at once, those with a lower priority are replaced first.</param>
    /// <param name="delay">Seconds until the clip begins. So clips can follow each other without a gap at any frame rate.</param>
    public PlayingSound Play(
        SoundClip? clip, MixerGroup group, float volume = 1, float pitch = 1, bool loop = false, int priority = 0, float delay = 0)
    {
        if (clip is null || clip.Length == 0 || FindChannel(priority) is not { } channel) return default;
        channel.Start(clip, group, volume, pitch, loop, priority, delay, ++soundCount);
        if (HasOutput) clip.Load();
        SoundStarted.Invoke(clip, group, volume);
        return new PlayingSound(channel);
    }

    /// <summary>True while a sound of this group can be heard. Paused sounds and those of its child groups don't count.</summary>
    public bool IsAudible(MixerGroup group)
    {
        if (group.Gain == 0) return false;
        foreach (var channel in channels)
            if (channel.IsPlayingIn(group)) return true;
        return false;
    }

    private MixerChannel? FindChannel(int priority)
    {
        MixerChannel? free = null;
        MixerChannel? weakest = null;
        var sounds = 0;
        foreach (var channel in channels)
        {
            if (!channel.Busy)
            {
                channel.ReleaseSamples();
                free ??= channel;
            }
            else if (!channel.Stopping)
            {
                sounds++;
                if (weakest is null || channel.IsReplacedBefore(weakest)) weakest = channel;
            }
        }
        if (free is null || sounds < MostSounds) return free;
        if (!weakest!.CanBeReplacedBy(priority)) return null;
        weakest.Stop(fadeSeconds: 0);
        return free;
    }

    /// <summary>Fills <paramref name="output"/> with the next samples, left and right in turn.</summary>
    /// <param name="waitForDecoding">
    /// True to wait for clips that aren't decoded yet, so that recordings of the same match are identical. A sound device can't wait.
    /// </param>
    public void Render(Span<float> output, bool waitForDecoding = false)
    {
        while (output.Length >= 2)
        {
            var frames = Math.Min(output.Length / 2, Chunk);
            RenderChunk(left.AsSpan(0, frames), right.AsSpan(0, frames), waitForDecoding);
            for (var i = 0; i < frames; i++)
            {
                output[2 * i] = left[i];
                output[2 * i + 1] = right[i];
            }
            output = output[(2 * frames)..];
        }
    }

    private void RenderChunk(Span<float> left, Span<float> right, bool waitForDecoding)
    {
        left.Clear();
        right.Clear();
        var isPaused = paused;
        if (isPaused && pauseGain == 0) return;
        foreach (var channel in channels)
            if (channel.Busy) channel.Play(left, right, reader, waitForDecoding);
        limiter.Apply(left, right);
        if (isPaused || pauseGain < 1) FadeForPause(left, right, isPaused ? -1 : 1);
    }

    private void FadeForPause(Span<float> left, Span<float> right, int direction)
    {
        const float step = 1 / (PauseFadeSeconds * SampleRate);
        for (var i = 0; i < left.Length; i++)
        {
            pauseGain = Math.Clamp(pauseGain + direction * step, 0, 1);
            left[i] *= pauseGain;
            right[i] *= pauseGain;
        }
    }

    /// <summary>Advances all sounds without mixing them, so that they end at the right time if there is no output.</summary>
    internal void Skip(double seconds)
    {
        foreach (var channel in channels)
            if (channel.Busy) channel.Skip(seconds * SampleRate);
    }
}
