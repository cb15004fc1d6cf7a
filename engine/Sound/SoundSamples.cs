using NVorbis;

namespace Engine;

/// <summary>
/// The decoded waves of a recording. They are filled from the front in the background, at some hundred times the speed
/// of listening; what is there can already be played.
/// </summary>
internal sealed class SoundSamples
{
    private readonly object gate = new();
    private volatile int ready;

    private SoundSamples(SoundFormat format) => Format = format;

    public SoundFormat Format { get; }

    /// <summary>One wave for each channel, of 16 bits to save memory.</summary>
    public short[][] Waves { get; private set; } = [];

    /// <summary>How many frames can be played by now.</summary>
    public int Ready => ready;

    public void WaitFor(int frames)
    {
        lock (gate)
            while (ready < frames) Monitor.Wait(gate);
    }

    public static SoundSamples From(int sampleRate, float[][] waves)
    {
        var samples = new SoundSamples(new SoundFormat(waves.Length, sampleRate, waves[0].Length));
        samples.Waves = Array.ConvertAll(waves, wave => Array.ConvertAll(wave, ToShort));
        samples.ready = samples.Format.FrameCount;
        return samples;
    }

    public static SoundSamples Decode(SoundFormat format, string path)
    {
        var samples = new SoundSamples(format);
        ThreadPool.QueueUserWorkItem(_ => samples.Decode(path));
        return samples;
    }

    private void Decode(string path)
    {
        try
        {
            var waves = new short[Format.Channels][];
            for (var channel = 0; channel < waves.Length; channel++) waves[channel] = new short[Format.FrameCount];
            Waves = waves; // only when there was memory for all of them

            using var reader = new VorbisReader(Resources.Open(path)!, closeOnDispose: true);
            var buffer = new float[4096 * Waves.Length];
            while (ready < Format.FrameCount)
            {
                var frames = reader.ReadSamples(buffer, 0, buffer.Length) / Waves.Length;
                if (frames == 0) break;
                frames = Math.Min(frames, Format.FrameCount - ready);
                for (var channel = 0; channel < Waves.Length; channel++)
                    for (var frame = 0; frame < frames; frame++)
                        Waves[channel][ready + frame] = ToShort(buffer[frame * Waves.Length + channel]);
                Announce(ready + frames);
            }
        }
        catch (Exception fault)
        {
            EngineLog.Error($"The sound '{path}' breaks off: {fault.Message}");
        }
        // What could not be read stays silent; nobody must wait for it.
        Announce(Format.FrameCount);
    }

    private void Announce(int frames)
    {
        lock (gate)
        {
            ready = frames;
            Monitor.PulseAll(gate);
        }
    }

    private static short ToShort(float sample) => (short)Math.Clamp(MathF.Round(sample * 32768), short.MinValue, short.MaxValue);
}
