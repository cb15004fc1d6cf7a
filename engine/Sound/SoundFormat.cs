using System.Buffers.Binary;

namespace Engine;

/// <summary>The outer form of a recording, which an Ogg Vorbis file tells without being decoded.</summary>
internal readonly record struct SoundFormat(int Channels, int SampleRate, int FrameCount)
{
    private static readonly byte[] PageMark = "OggS"u8.ToArray();

    public static SoundFormat Read(Stream ogg)
    {
        // The first page holds the head of the first packet: 1, "vorbis", version, channels, sample rate.
        Span<byte> head = stackalloc byte[28 + 16];
        ogg.ReadExactly(head);
        if (!head.StartsWith(PageMark) || !head[29..35].SequenceEqual("vorbis"u8)) throw new InvalidDataException("This is no Ogg Vorbis file.");

        // Every page tells how many frames are complete when it ends, so the last one knows the length.
        var tail = new byte[(int)Math.Min(ogg.Length, LongestPage)];
        ogg.Seek(-tail.Length, SeekOrigin.End);
        ogg.ReadExactly(tail);
        var last = tail.AsSpan().LastIndexOf(PageMark);
        if (last < 0) throw new InvalidDataException("The end of the file is damaged.");
        var lastPage = tail.AsSpan(last);
        return new SoundFormat(
            Channels: head[39],
            SampleRate: BinaryPrimitives.ReadInt32LittleEndian(head[40..]),
            FrameCount: (int)BinaryPrimitives.ReadInt64LittleEndian(lastPage[6..]));
    }

    private const int LongestPage = 27 + 255 + 255 * 255;
}
