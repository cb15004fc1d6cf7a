using NVorbis;

namespace Engine;

/// <summary>All samples of a short recording, which any number of sounds can share.</summary>
internal sealed class WholeSamples : SoundSamples
{
    /// <summary>The samples of each channel.</summary>
    private short[][] waves = [];

    private readonly string? path;
    private int decodingStarted;

    private WholeSamples(SoundFormat format, string? path = null) : base(format) => this.path = path;

    public static WholeSamples From(int sampleRate, float[][] waves)
    {
        var samples = new WholeSamples(new SoundFormat(waves.Length, sampleRate, waves[0].Length));
        samples.waves = Array.ConvertAll(waves, wave => Array.ConvertAll(wave, Pack));
        samples.SetReady(long.MaxValue);
        return samples;
    }

    /// <summary>Returns the samples of a file, which is decoded when a sound plays it for the first time.</summary>
    public static WholeSamples Of(SoundFormat format, string path) => new(format, path);

    /// <summary>Starts to decode the file, once.</summary>
    public void Prepare()
    {
        if (path is not null && Interlocked.Exchange(ref decodingStarted, 1) == 0) ThreadPool.QueueUserWorkItem(_ => Decode(path));
    }

    protected override void OnPositionChanged(long frame) => Prepare();

    private void Decode(string path)
    {
        try
        {
            var empty = new short[Format.Channels][];
            for (var channel = 0; channel < empty.Length; channel++) empty[channel] = new short[Format.FrameCount];
            waves = empty; // set when all channels are allocated: if memory runs out before, the field stays empty and the sound is silent

            using var reader = new VorbisReader(Resources.Open(path)!, closeOnDispose: true);
            var buffer = new float[4096 * waves.Length];
            for (var decoded = 0; decoded < Format.FrameCount;)
            {
                var frames = reader.ReadSamples(buffer, 0, buffer.Length) / waves.Length;
                if (frames == 0) break;
                frames = Math.Min(frames, Format.FrameCount - decoded);
                for (var channel = 0; channel < waves.Length; channel++)
                    for (var frame = 0; frame < frames; frame++)
                        waves[channel][decoded + frame] = Pack(buffer[frame * waves.Length + channel]);
                decoded += frames;
                SetReady(decoded);
            }
        }
        catch (Exception fault)
        {
            EngineLog.Error($"The rest of the sound '{path}' can't be decoded: {fault.Message}");
        }
        // Samples that couldn't be decoded count as decoded and are silent. Otherwise, sounds would wait for them for ever.
        SetReady(long.MaxValue);
    }

    public override void Read(int channel, in PlayRange range, long first, Span<float> frames)
    {
        for (var filled = 0; filled < frames.Length;)
        {
            var frame = range.ToRecordedFrame(first + filled);
            if (frame < 0 || frame >= range.End || waves.Length == 0)
            {
                frames[filled++] = 0;
                continue;
            }
            var run = waves[channel].AsSpan((int)frame, (int)Math.Min(frames.Length - filled, range.End - frame));
            Unpack(run, frames[filled..]);
            filled += run.Length;
        }
    }
}
