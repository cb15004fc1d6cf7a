using System.Numerics;

namespace Engine;

/// <summary>
/// A channel of the mixer, which plays one sound at a time. The main thread starts and controls the sound, the audio thread plays it and
/// frees the channel. While a sound plays, each field is written by only one of the two threads, so no locks are needed.
/// </summary>
internal sealed class MixerChannel
{
    // These fields are set by the main thread and read by the audio thread.
    private SoundClip clip = null!;
    private SoundSamples samples = null!;
    private MixerGroup group = null!;
    private PlayRange range;
    private int priority;
    private volatile float volume;
    private volatile float pitch;
    private volatile float fade;
    private volatile bool paused;
    private volatile bool stopping;

    // These fields are set by the audio thread while a sound plays.
    private double position; // position in frames; negative during the delay, and keeps increasing when a loop repeats
    private float level;
    private float gain;
    private volatile bool busy;

    /// <summary>
    /// Number of the sound that the channel plays. A <see cref="PlayingSound"/> compares it with its own number, to detect that another
    /// sound has replaced its sound.
    /// </summary>
    public long SoundNumber { get; private set; }

    public bool Busy => busy;
    public bool Stopping => stopping;
    public bool Paused { get => paused; set => paused = value; }
    public float Volume { get => volume; set => volume = value; }
    public float Pitch { get => pitch; set => pitch = value; }

    public float Time
    {
        get
        {
            var frame = Volatile.Read(ref position);
            return (float)((range.ToRecordedFrame((long)frame) + frame % 1) / samples.Format.SampleRate);
        }
    }

    public void Start(SoundClip clip, MixerGroup group, float volume, float pitch, bool loop, int priority, float delay, long sounding)
    {
        this.clip = clip;
        this.group = group;
        this.volume = volume;
        this.pitch = pitch;
        this.priority = priority;
        range = clip.RangeOf(loop);
        samples = clip.GetSamples(range);
        paused = stopping = false;
        fade = float.PositiveInfinity;
        SoundNumber = sounding;

        position = -delay * Mixer.SampleRate * Step; // the frames before the first one are silent
        // Loops are cut out of a continuous sound, so they are faded in. Other sounds start at full volume.
        level = loop ? 0 : volume;
        gain = GainAt(level);
        busy = true;
    }

    public void Stop(float fadeSeconds)
    {
        if (fadeSeconds > 0) fade = Math.Max(level, volume) / (fadeSeconds * Mixer.SampleRate);
        stopping = true;
    }

    /// <summary>Releases the memory for the samples of a sound that has ended.</summary>
    public void ReleaseSamples()
    {
        samples?.Release();
        samples = null!;
    }

    /// <summary>
    /// True if this sound is less important than the other: it has a lower priority or, if both have the same, is quieter or older.
    /// </summary>
    public bool IsReplacedBefore(MixerChannel other) =>
        (priority, volume * clip.Gain, SoundNumber).CompareTo((other.priority, other.volume * other.clip.Gain, other.SoundNumber)) < 0;

    public bool IsPlayingIn(MixerGroup group) => busy && !stopping && !paused && this.group == group;

    public bool CanBeReplacedBy(int priority) => this.priority <= priority;

    /// <summary>Adds the next samples of this sound to both channels of the output.</summary>
    /// <param name="waitForDecoding">True to wait if the clip isn't decoded yet. Otherwise the sound is silent until it is.</param>
    public void Play(Span<float> left, Span<float> right, Resampler reader, bool waitForDecoding)
    {
        var halted = paused || stopping;
        if (halted && level == 0)
        {
            if (stopping) busy = false;
            return;
        }

        var step = Step;
        if (!samples.TryProvide((long)position - 1, (long)(position + left.Length * step) + 3, waitForDecoding)) return;

        level = Approach(level, halted ? 0 : volume, fade * left.Length);
        var next = GainAt(level);
        var wave = reader.Read(samples, 0, range, position, step, left.Length);
        Add(left, wave, gain, next);
        if (samples.Format.Channels > 1) wave = reader.Read(samples, 1, range, position, step, right.Length);
        Add(right, wave, gain, next);
        gain = next;
        Advance(left.Length * step);
    }

    /// <summary>Advances the sound without mixing it.</summary>
    public void Skip(double frames)
    {
        if (stopping) busy = false;
        else if (!paused) Advance(frames * Step);
    }

    private double Step => Math.Clamp((double)pitch * samples.Format.SampleRate / Mixer.SampleRate, 0.01, Resampler.FastestStep);

    private void Advance(double frames)
    {
        var next = position + frames;
        Volatile.Write(ref position, next);
        if (!range.Loops && next >= range.End) busy = false;
    }

    private float GainAt(float level) => level * clip.Gain * group.Gain;

    private static float Approach(float from, float to, float step) =>
        from < to ? Math.Min(from + step, to) : Math.Max(from - step, to);

    /// <summary>Adds samples to the output. The gain changes gradually, because a jump would be heard as a click.</summary>
    private static void Add(Span<float> sum, ReadOnlySpan<float> wave, float gain, float nextGain)
    {
        var glide = (nextGain - gain) / sum.Length;
        var gains = new Vector<float>(gain) + glide * Vector.CreateSequence(1f, 1f);
        var i = 0;
        for (; i <= sum.Length - Vector<float>.Count; i += Vector<float>.Count)
        {
            (new Vector<float>(sum[i..]) + new Vector<float>(wave[i..]) * gains).CopyTo(sum[i..]);
            gains += new Vector<float>(glide * Vector<float>.Count);
        }
        for (; i < sum.Length; i++) sum[i] += wave[i] * (gain + glide * (i + 1));
    }
}
