using System.Buffers.Binary;

namespace Engine;

/// <summary>Channels, sample rate and length of a recording, read from an Ogg Vorbis file without decoding it.</summary>
internal readonly record struct SoundFormat(int Channels, int SampleRate, int FrameCount)
{
    private const int LongestPage = 27 + 255 + 255 * 255;

    /// <summary>Limit to detect damaged files: a packet has at least one byte, and at most this number of frames.</summary>
    private const int MostFramesPerByte = 4096;

    private static readonly byte[] PageMark = "OggS"u8.ToArray();

    public static SoundFormat Read(Stream ogg)
    {
        // The first page contains the identification header: 1, "vorbis", version, channels, sample rate.
        Span<byte> head = stackalloc byte[28 + 16];
        ogg.ReadExactly(head);
        if (!head.StartsWith(PageMark) || !head[29..35].SequenceEqual("vorbis"u8))
            throw new InvalidDataException("The file is not in Ogg Vorbis format.");

        // Each page header stores the number of frames from the start of the file to the end of the page. In the last page, that is the
        // length of the recording.
        var tail = new byte[(int)Math.Min(ogg.Length, LongestPage)];
        ogg.Seek(-tail.Length, SeekOrigin.End);
        ogg.ReadExactly(tail);
        var last = tail.AsSpan().LastIndexOf(PageMark);
        var frames = last < 0 || last + 14 > tail.Length ? -1 : BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(last + 6));
        if (frames < 0 || frames > Math.Min(int.MaxValue, ogg.Length * MostFramesPerByte))
            throw new InvalidDataException("The end of the file is damaged.");

        var (channels, sampleRate) = (head[39], BinaryPrimitives.ReadInt32LittleEndian(head[40..]));
        if (channels == 0 || sampleRate <= 0) throw new InvalidDataException("The beginning of the file is damaged.");
        return new SoundFormat(channels, sampleRate, (int)frames);
    }
}
