using NVorbis;

namespace Engine;

/// <summary>
/// The samples of a long recording for one sound, decoded while it plays. Only the next second or so is in memory. Each repetition of a
/// loop is decoded again and follows the previous one without a gap.
/// </summary>
internal sealed class SoundStream(SoundFormat format, string path, PlayRange range) : SoundSamples(format), IThreadPoolWorkItem
{
    /// <summary>Number of audio frames in memory, for about 1.5 seconds. Must be a power of two.</summary>
    private const int BufferFrames = 1 << 16;

    /// <summary>Frames that are decoded at a time.</summary>
    private const int BatchFrames = 4096;

    // The frame that is played next, and whether the sound has ended. Set by the main thread or the audio thread, read by the decoding
    // task.
    private long heardFrame;
    private volatile bool ended;

    /// <summary>1 while a decoding task is running or queued.</summary>
    private int decoding;

    // These fields are changed only by the decoding task.
    private readonly short[][] waves = new short[format.Channels][]; // ring buffer per channel, indexed by frame number modulo its length
    private float[] buffer = [];
    private VorbisReader? reader;
    private int nextFrame; // next frame to decode, in the recording
    private long decoded; // frames decoded since the start, including repetitions of a loop

    private bool WantsMore => ended ? reader is not null : Ready < Volatile.Read(ref heardFrame) + BufferFrames / 2;

    /// <summary>Decodes more frames if the sound needs them soon.</summary>
    protected override void OnPositionChanged(long frame)
    {
        Volatile.Write(ref heardFrame, frame);
        DecodeIfNeeded();
    }

    public override void Release()
    {
        ended = true;
        DecodeIfNeeded();
    }

    private void DecodeIfNeeded()
    {
        if (WantsMore && Interlocked.Exchange(ref decoding, 1) == 0) ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute()
    {
        try
        {
            while (!ended && Ready < Volatile.Read(ref heardFrame) + BufferFrames - BatchFrames) Decode();
        }
        catch (Exception fault)
        {
            EngineLog.Error($"The rest of the sound '{path}' can't be decoded: {fault.Message}");
            foreach (var wave in waves) wave?.AsSpan().Clear();
            SetReady(long.MaxValue);
        }
        if (ended || Ready == long.MaxValue)
        {
            reader?.Dispose();
            reader = null;
        }
        Volatile.Write(ref decoding, 0);
        DecodeIfNeeded(); // the sound may have advanced since the last check
    }

    private void Decode()
    {
        if (reader is null)
        {
            for (var channel = 0; channel < waves.Length; channel++) waves[channel] = new short[BufferFrames];
            buffer = new float[BatchFrames * waves.Length];
            reader = new VorbisReader(Resources.Open(path)!, closeOnDispose: true);
        }
        var wanted = Math.Min(BatchFrames, range.End - nextFrame);
        var frames = reader.ReadSamples(buffer, 0, wanted * waves.Length) / waves.Length;
        if (frames == 0)
        {
            // The file is shorter than its header says. The rest is silent.
            frames = wanted;
            Array.Clear(buffer);
        }
        for (var channel = 0; channel < waves.Length; channel++)
            for (var frame = 0; frame < frames; frame++)
                waves[channel][decoded + frame & BufferFrames - 1] = Pack(buffer[frame * waves.Length + channel]);
        nextFrame += frames;
        decoded += frames;
        if (nextFrame == range.End && range.Loops) reader.SeekTo(nextFrame = range.LoopStart);
        SetReady(nextFrame == range.End ? long.MaxValue : decoded);
    }

    public override void Read(int channel, in PlayRange range, long first, Span<float> frames)
    {
        for (var filled = 0; filled < frames.Length;)
        {
            var frame = first + filled;
            if (frame < 0 || frame >= range.End && !range.Loops || waves[channel] is not { } wave)
            {
                frames[filled++] = 0;
                continue;
            }
            var at = (int)(frame & BufferFrames - 1);
            var length = Math.Min(frames.Length - filled, BufferFrames - at);
            if (!range.Loops) length = (int)Math.Min(length, range.End - frame);
            Unpack(wave.AsSpan(at, length), frames[filled..]);
            filled += length;
        }
    }
}
