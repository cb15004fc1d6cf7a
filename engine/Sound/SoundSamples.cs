namespace Engine;

/// <summary>
/// The samples of a recording, as sounds read them. They are decoded from the front in the background, some hundred times faster than they
/// are played; what has been decoded can already be played.
/// </summary>
internal abstract class SoundSamples(SoundFormat format)
{
    private readonly object gate = new();
    private long ready;

    public SoundFormat Format => format;

    /// <summary>How many frames can be played by now; <see cref="long.MaxValue"/> when nothing more is to come.</summary>
    protected long Ready => Volatile.Read(ref ready);

    /// <summary>Returns whether a range of frames can be played. What lies before it is no longer needed.</summary>
    /// <param name="patient">Waits until it can.</param>
    public bool IsReady(long from, long to, bool patient)
    {
        OnPositionChanged(from);
        if (Ready >= to) return true;
        if (patient) WaitFor(to);
        return patient;
    }

    /// <summary>Reads the samples from a frame on, between −1 and 1. Frame numbers count on when a loop repeats.</summary>
    public abstract void Read(int channel, in PlayRange range, long first, Span<float> frames);

    /// <summary>Called when the sound that uses these samples has ended.</summary>
    public virtual void Release() { }

    /// <summary>Called with the frame that the sound has reached.</summary>
    protected virtual void OnPositionChanged(long frame) { }

    protected void SetReady(long frames)
    {
        lock (gate)
        {
            Volatile.Write(ref ready, frames);
            Monitor.PulseAll(gate);
        }
    }

    private void WaitFor(long frames)
    {
        lock (gate)
            while (ready < frames) Monitor.Wait(gate);
    }

    // Waves are held in 16 bits to save memory.

    protected static short Pack(float sample) => (short)Math.Clamp(MathF.Round(sample * 32768), short.MinValue, short.MaxValue);

    protected static void Unpack(ReadOnlySpan<short> wave, Span<float> frames)
    {
        for (var i = 0; i < wave.Length; i++) frames[i] = wave[i] / 32768f;
    }
}
