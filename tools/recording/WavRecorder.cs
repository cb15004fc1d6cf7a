using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tools;

/// <summary>
/// Records the output of a mixer to a WAV file. It is driven by the game's frames, so the same match gives the same file, however long the
/// frames take to compute.
/// </summary>
public sealed class WavRecorder : IDisposable
{
    /// <summary>Length of the file header in bytes.</summary>
    public const int HeaderLength = 44;

    private const int BytesPerFrame = 2 * sizeof(short);

    private readonly Mixer mixer;
    private readonly FileStream file;
    private readonly float[] sound = new float[2 * 1024];
    private readonly short[] samples = new short[2 * 1024];
    private double seconds;
    private long framesWritten;
    private long framesInHeader;

    public WavRecorder(string path, Mixer mixer)
    {
        this.mixer = mixer;
        mixer.HasOutput = true;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read);
        WriteHeader();
    }

    /// <summary>Records the next seconds of sound. Must be called after each frame of the game, with the frame's length.</summary>
    public void Advance(double realSeconds)
    {
        seconds += realSeconds;
        var end = (long)Math.Round(seconds * Mixer.SampleRate);
        while (framesWritten < end) Write((int)Math.Min(end - framesWritten, sound.Length / 2));
        // The length in the file header is updated every second, so that the file can be played even if the program crashes.
        if (framesWritten - framesInHeader >= Mixer.SampleRate) WriteHeader();
    }

    private void Write(int frames)
    {
        var heard = sound.AsSpan(0, 2 * frames);
        mixer.Render(heard, waitForDecoding: true);
        var written = samples.AsSpan(0, heard.Length);
        for (var i = 0; i < heard.Length; i++) written[i] = (short)MathF.Round(heard[i] * short.MaxValue);
        file.Write(MemoryMarshal.AsBytes(written));
        framesWritten += frames;
    }

    private void WriteHeader()
    {
        var dataLength = (uint)Math.Min(framesWritten * BytesPerFrame, uint.MaxValue - HeaderLength);
        Span<byte> header = stackalloc byte[HeaderLength];
        "RIFF"u8.CopyTo(header);
        BinaryPrimitives.WriteUInt32LittleEndian(header[4..], dataLength + HeaderLength - 8);
        "WAVEfmt "u8.CopyTo(header[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(header[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(header[20..], 1); // uncompressed
        BinaryPrimitives.WriteInt16LittleEndian(header[22..], 2);
        BinaryPrimitives.WriteInt32LittleEndian(header[24..], Mixer.SampleRate);
        BinaryPrimitives.WriteInt32LittleEndian(header[28..], Mixer.SampleRate * BytesPerFrame);
        BinaryPrimitives.WriteInt16LittleEndian(header[32..], BytesPerFrame);
        BinaryPrimitives.WriteInt16LittleEndian(header[34..], 8 * sizeof(short));
        "data"u8.CopyTo(header[36..]);
        BinaryPrimitives.WriteUInt32LittleEndian(header[40..], dataLength);

        file.Position = 0;
        file.Write(header);
        file.Seek(0, SeekOrigin.End);
        file.Flush();
        framesInHeader = framesWritten;
    }

    public void Dispose()
    {
        WriteHeader();
        file.Dispose();
        mixer.HasOutput = false;
    }
}
