/*
 * Converts bitmaps to and from a byte stream in which each pixel is coded relative to earlier
 * ones. Save and Load walk the pixels in the same order and keep the same state: the previous
 * pixel and a table of 64 seen colours. Both must start and update this state alike, or every
 * later pixel may decode wrongly.
 */
using System.Buffers.Binary;

namespace Pipeline;

/// <summary>
/// Writes and reads pictures in the "Quite OK Image" format. It is lossless, small for flat colours, and read several times as fast as PNG.
/// This lets the game start faster.
/// </summary>
public static class Qoi
{
    private const int HeaderLength = 14, EndLength = 8, LongestRun = 62;

    public static void Save(Bitmap bitmap, string file)
    {
        var pixels = bitmap.Pixels;
        var seen = new uint[64];
        using var output = new MemoryStream(pixels.Length / 4);
        Span<byte> header = stackalloc byte[HeaderLength];
        "qoif"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], bitmap.Width);
        BinaryPrimitives.WriteInt32BigEndian(header[8..], bitmap.Height);
        header[12] = 4;
        output.Write(header);

        // The format starts from opaque black, so a picture that begins with it begins with a run.
        var (previous, run) = (0xFF000000u, 0);
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var pixel = BitConverter.ToUInt32(pixels, i);
            if (pixel == previous)
            {
                run++;
                // The last pixel also ends a run, because no different pixel follows to write it
                // out.
                if (run == LongestRun || i == pixels.Length - 4) WriteRun();
                continue;
            }
            if (run > 0) WriteRun();

            var (r, g, b, a) = Split(pixel);
            var (oldR, oldG, oldB, oldA) = Split(previous);
            var slot = (r * 3 + g * 5 + b * 7 + a * 11) % 64;
            // Differences wrap around at a byte: from 255 to 0 is +1, not -255. Join wraps the
            // same way when reading.
            var (dr, dg, db) = ((sbyte)(r - oldR), (sbyte)(g - oldG), (sbyte)(b - oldB));
            var (drg, dbg) = (dr - dg, db - dg);
            // Tries the shortest codes first: one byte for a seen colour, five if alpha changed,
            // one for tiny differences, two for moderate ones, four otherwise. Differences are
            // stored with an offset to be positive: (1, 0, -1) becomes 3, 2, 1 and the byte 0x79.
            if (seen[slot] == pixel) output.WriteByte((byte)slot);
            else if (a != oldA) output.Write([0xFF, (byte)r, (byte)g, (byte)b, (byte)a]);
            else if (dr is >= -2 and <= 1 && dg is >= -2 and <= 1 && db is >= -2 and <= 1)
                output.WriteByte((byte)(0x40 | dr + 2 << 4 | dg + 2 << 2 | db + 2));
            else if (dg is >= -32 and <= 31 && drg is >= -8 and <= 7 && dbg is >= -8 and <= 7)
                output.Write([(byte)(0x80 | dg + 32), (byte)(drg + 8 << 4 | dbg + 8)]);
            else output.Write([0xFE, (byte)r, (byte)g, (byte)b]);
            seen[slot] = previous = pixel;
        }
        output.Write([0, 0, 0, 0, 0, 0, 0, 1]);
        File.WriteAllBytes(file, output.ToArray());

        void WriteRun()
        {
            // Stores the length less one. The limit of 62 gives at most 0xFD, which leaves 0xFE
            // and 0xFF for full colours.
            output.WriteByte((byte)(0xC0 | run - 1));
            run = 0;
        }
    }

    public static Bitmap Load(string file)
    {
        var bytes = File.ReadAllBytes(file);
        var bitmap = new Bitmap(BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(4)), BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(8)));
        var seen = new uint[64];
        var (pixel, run, at) = (0xFF000000u, 0, HeaderLength);
        for (var i = 0; i < bitmap.Pixels.Length; i += 4)
        {
            // While a run lasts, or once the data before the end marker is used up, the pixel
            // stays as it was and is written again.
            if (run > 0) run--;
            else if (at < bytes.Length - EndLength)
            {
                int tag = bytes[at++];
                var (r, g, b, a) = Split(pixel);
                // The two full tags must be tested before the two-bit tags, as they also start
                // with the bits of a run. Arguments are evaluated from left to right, so the bytes
                // are read in the order r, g, b, a.
                if (tag == 0xFF) pixel = Join(bytes[at++], bytes[at++], bytes[at++], bytes[at++]);
                else if (tag == 0xFE) pixel = Join(bytes[at++], bytes[at++], bytes[at++], a);
                else if (tag >> 6 == 0) pixel = seen[tag];
                else if (tag >> 6 == 1) pixel = Join(r + (tag >> 4 & 3) - 2, g + (tag >> 2 & 3) - 2, b + (tag & 3) - 2, a);
                else if (tag >> 6 == 2)
                {
                    // Red and blue are stored relative to the change of green, so dg is added to
                    // them too.
                    var (dg, rest) = ((tag & 63) - 32, bytes[at++]);
                    pixel = Join(r + dg + (rest >> 4) - 8, g + dg, b + dg + (rest & 15) - 8, a);
                }
                else run = tag & 63;
                (r, g, b, a) = Split(pixel);
                // Uses the same slot formula as Save, so that an index written there finds the
                // same colour here.
                seen[(r * 3 + g * 5 + b * 7 + a * 11) % 64] = pixel;
            }
            BitConverter.TryWriteBytes(bitmap.Pixels.AsSpan(i), pixel);
        }
        return bitmap;
    }

    private static (int R, int G, int B, int A) Split(uint pixel) =>
        ((int)(pixel & 0xFF), (int)(pixel >> 8 & 0xFF), (int)(pixel >> 16 & 0xFF), (int)(pixel >> 24));

    /// <summary>
    /// The casts to byte drop overflow, so 255 + 1 becomes 0.
    /// </summary>
    private static uint Join(int r, int g, int b, int a) => (uint)((byte)r | (byte)g << 8 | (byte)b << 16 | (byte)a << 24);
}
