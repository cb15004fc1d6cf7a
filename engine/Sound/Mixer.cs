namespace Engine;

/// <summary>
/// Mixes all playing clips to one stereo signal. It has no output of its own: a loudspeaker or a recorder calls <see cref="Render"/>, from
/// any one thread, and sets <see cref="HasOutput"/>. All else belongs to the game's thread.
/// </summary>
public sealed class Mixer
{
    public const int SampleRate = 44100;

    /// <summary>Frames that are mixed at a time; volumes glide over as many, some 6 ms.</summary>
    internal const int Chunk = 256;

    /// <summary>How many sounds can play at once. A further one replaces the least important.</summary>
    public const int MostSounds = 64;

    /// <summary>More channels than sounds, so that replaced sounds can fade out.</summary>
    private readonly MixerChannel[] channels = new MixerChannel[MostSounds + 32];

    private readonly MixerGroup[] groups;
    private readonly Resampler reader = new();
    private readonly Limiter limiter = new();
    private readonly float[] left = new float[Chunk];
    private readonly float[] right = new float[Chunk];
    private long soundCount;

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

    /// <summary>Raised for every sound that begins, with its group and its volume.</summary>
    public readonly Listeners<SoundClip, MixerGroup, float> SoundStarted = new();

    /// <summary>Set by the caller of <see cref="Render"/>. While it is false, the world advances its sounds without mixing them.</summary>
    public bool HasOutput { get; set; }

    /// <summary>Sets a group's volume, in decibels, by the name of its parameter: "MusicVolume".</summary>
    public void SetParameter(string name, float decibels)
    {
        var group = Array.Find(groups, group => group.VolumeParameter == name)
            ?? throw new ArgumentException($"The mixer has no parameter \"{name}\".", nameof(name));
        group.Volume = decibels;
    }

    /// <summary>Begins to play a clip. Without a clip, or when all that plays is more important, the voice has ended already.</summary>
    /// <param name="pitch">The speed of the clip, and with it its height: 2 is an octave up.</param>
    /// <param name="loop">Goes round between the clip's loop points until it is stopped.</param>
    /// <param name="priority">Keeps the sound from giving way to those with a lower one.</param>
    public Voice Play(SoundClip? clip, MixerGroup group, float volume = 1, float pitch = 1, bool loop = false, int priority = 0)
    {
        if (clip is null || clip.Length == 0 || FindChannel(priority) is not { } channel) return default;
        channel.Start(clip, group, volume, pitch, loop, priority, ++soundCount);
        if (HasOutput) clip.Load();
        SoundStarted.Invoke(clip, group, volume);
        return new Voice(channel);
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

    /// <summary>Mixes the next stretch of sound into <paramref name="output"/>, left and right in turn.</summary>
    /// <param name="patient">
    /// Waits for clips that are not decoded yet, so that the same game gives the same samples. A loudspeaker cannot wait.
    /// </param>
    public void Render(Span<float> output, bool patient = false)
    {
        while (output.Length >= 2)
        {
            var frames = Math.Min(output.Length / 2, Chunk);
            RenderChunk(left.AsSpan(0, frames), right.AsSpan(0, frames), patient);
            for (var i = 0; i < frames; i++)
            {
                output[2 * i] = left[i];
                output[2 * i + 1] = right[i];
            }
            output = output[(2 * frames)..];
        }
    }

    private void RenderChunk(Span<float> left, Span<float> right, bool patient)
    {
        left.Clear();
        right.Clear();
        foreach (var channel in channels)
            if (channel.Busy) channel.Play(left, right, reader, patient);
        limiter.Apply(left, right);
    }

    /// <summary>Advances all sounds without mixing them.</summary>
    internal void Skip(double seconds)
    {
        foreach (var channel in channels)
            if (channel.Busy) channel.Skip(seconds * SampleRate);
    }
}
