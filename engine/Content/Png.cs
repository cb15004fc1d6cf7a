using System.Buffers.Binary;
using System.IO.Compression;

namespace Engine;

/// <summary>Reads PNG files with 8 bits a channel, with or without alpha, not interlaced.</summary>
public static class Png
{
    private const int LargestSide = 4096;

    private static ReadOnlySpan<byte> Signature => [0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10];

    /// <summary>Reads a picture. Returns null if it is damaged, wider or higher than 4096 pixels, or in another format.</summary>
    public static Texture? Read(string name, ReadOnlySpan<byte> file)
    {
        try
        {
            return file.StartsWith(Signature) ? ReadChunks(name, file[Signature.Length..]) : null;
        }
        catch (Exception fault) when (fault is InvalidDataException or ArgumentException or IOException)
        {
            return null; // damaged file
        }
    }

    private static Texture? ReadChunks(string name, ReadOnlySpan<byte> rest)
    {
        var (width, height, channels) = (0, 0, 0);
        using var packed = new MemoryStream();
        while (rest.Length >= 12)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            var kind = rest.Slice(4, 4);
            var data = rest.Slice(8, length);
            if (kind.SequenceEqual("IHDR"u8))
            {
                var head = data[..13];
                (width, height) = (BinaryPrimitives.ReadInt32BigEndian(head), BinaryPrimitives.ReadInt32BigEndian(head[4..]));
                channels = (head[8], head[9], head[12]) switch { (8, 2, 0) => 3, (8, 6, 0) => 4, _ => 0 };
                if (channels == 0 || width is <= 0 or > LargestSide || height is <= 0 or > LargestSide) return null;
            }
            else if (kind.SequenceEqual("IDAT"u8)) packed.Write(data);
            rest = rest[(length + 12)..];
        }
        if (channels == 0) return null;
        packed.Position = 0;
        using var rows = new ZLibStream(packed, CompressionMode.Decompress);
        return new Texture(name, width, height) { Pixels = ReadRows(rows, width, height, channels) };
    }

    private static byte[] ReadRows(Stream rows, int width, int height, int channels)
    {
        var (pixels, row, above) = (new byte[width * height * 4], new byte[width * channels], new byte[width * channels]);
        for (var y = 0; y < height; y++)
        {
            var filter = rows.ReadByte();
            rows.ReadExactly(row);
            Unfilter(filter, row, above, channels);
            for (var x = 0; x < width; x++)
            {
                row.AsSpan(x * channels, channels).CopyTo(pixels.AsSpan((y * width + x) * 4));
                if (channels == 3) pixels[(y * width + x) * 4 + 3] = 255;
            }
            (row, above) = (above, row);
        }
        return pixels;
    }

    /// <summary>Reverses the filter of a row, which stores bytes as differences from their neighbours to the left and above.</summary>
    private static void Unfilter(int filter, byte[] row, byte[] above, int channels)
    {
        for (var i = 0; i < row.Length; i++)
        {
            var (left, up, corner) = (i < channels ? 0 : row[i - channels], above[i], i < channels ? 0 : above[i - channels]);
            row[i] += (byte)(filter switch
            {
                0 => 0,
                1 => left,
                2 => up,
                3 => (left + up) / 2,
                4 => PredictPaeth(left, up, corner),
                _ => throw new InvalidDataException(),
            });
        }
    }

    private static int PredictPaeth(int left, int up, int corner)
    {
        var guess = left + up - corner;
        var (toLeft, toUp, toCorner) = (Math.Abs(guess - left), Math.Abs(guess - up), Math.Abs(guess - corner));
        return toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner;
    }
}
