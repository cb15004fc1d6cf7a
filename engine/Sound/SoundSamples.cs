namespace Engine;

/// <summary>
/// The waves of a recording, as sounds read them. They are decoded from the front in the background, at some hundred times
/// the speed of listening; what is there can already be played.
/// </summary>
internal abstract class SoundSamples(SoundFormat format)
{
    private readonly object gate = new();
    private long ready;

    public SoundFormat Format => format;

    /// <summary>How many frames can be played by now; <see cref="long.MaxValue"/> when nothing more is to come.</summary>
    protected long Ready => Volatile.Read(ref ready);

    /// <summary>Whether a stretch can be played. What lies before it is needed no more.</summary>
    /// <param name="patient">Waits until it can.</param>
    public bool Provide(long from, long to, bool patient)
    {
        Follow(from);
        if (Ready >= to) return true;
        if (patient) WaitFor(to);
        return patient;
    }

    /// <summary>Gives the frames from one on, between −1 and 1. They count on where a loop comes round.</summary>
    public abstract void Read(int channel, in PlayRange range, long first, Span<float> frames);

    /// <summary>The sound has ended that these waves were given to.</summary>
    public virtual void LetGo() { }

    /// <summary>Learns how far a sound has come.</summary>
    protected virtual void Follow(long frame) { }

    protected void Announce(long frames)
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
