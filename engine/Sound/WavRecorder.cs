using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Writes what a mixer plays into a WAV file, in step with the game's frames instead of a loudspeaker's clock:
/// the same frames give the same file, however long they take to compute.
/// </summary>
public sealed class WavRecorder : IDisposable
{
    /// <summary>Bytes before the samples.</summary>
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

    /// <summary>Records what is heard for so many real seconds. Call it once after each frame of the game.</summary>
    public void Advance(double realSeconds)
    {
        seconds += realSeconds;
        var end = (long)Math.Round(seconds * Mixer.SampleRate);
        while (framesWritten < end) Write((int)Math.Min(end - framesWritten, sound.Length / 2));
        // Renewed every second, so that a recording whose program dies can still be heard.
        if (framesWritten - framesInHeader >= Mixer.SampleRate) WriteHeader();
    }

    private void Write(int frames)
    {
        var heard = sound.AsSpan(0, 2 * frames);
        mixer.Render(heard, patient: true);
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
