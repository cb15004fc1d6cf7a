namespace Engine;

/// <summary>
/// The decoded samples of a recording. They are decoded in the background, much faster than they are played. So a sound can start before
/// decoding has finished.
/// </summary>
internal abstract class SoundSamples(SoundFormat format)
{
    private readonly object gate = new();
    private long ready;

    public SoundFormat Format => format;

    /// <summary>Number of frames that have been decoded; <see cref="long.MaxValue"/> when decoding has finished.</summary>
    protected long Ready => Volatile.Read(ref ready);

    /// <summary>Returns true if a range of frames has been decoded. Frames before it may be dropped from memory.</summary>
    /// <param name="waitForDecoding">True to wait until the frames have been decoded.</param>
    public bool TryProvide(long from, long to, bool waitForDecoding)
    {
        OnPositionChanged(from);
        if (Ready >= to) return true;
        if (waitForDecoding) WaitFor(to);
        return waitForDecoding;
    }

    /// <summary>Reads samples, as values from −1 to 1, starting at a frame. Frame numbers keep increasing when a loop repeats.</summary>
    public abstract void Read(int channel, in PlayRange range, long first, Span<float> frames);

    /// <summary>Called when the sound that uses these samples has ended.</summary>
    public virtual void Release() { }

    /// <summary>Called before audio frames are read. The argument is the number of the first one.</summary>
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

    // Samples are stored as 16-bit integers to save memory.

    protected static short Pack(float sample) => (short)Math.Clamp(MathF.Round(sample * 32768), short.MinValue, short.MaxValue);

    protected static void Unpack(ReadOnlySpan<short> wave, Span<float> frames)
    {
        for (var i = 0; i < wave.Length; i++) frames[i] = wave[i] / 32768f;
    }
}
