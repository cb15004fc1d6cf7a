using System.Numerics;

namespace Engine;

/// <summary>Reads and writes points and rectangles in the binary files of the pipeline.</summary>
internal static class BinaryContent
{
    public static void Write(this BinaryWriter writer, Vector2 point)
    {
        writer.Write(point.X);
        writer.Write(point.Y);
    }

    public static void Write(this BinaryWriter writer, Rect rect)
    {
        writer.Write(rect.X);
        writer.Write(rect.Y);
        writer.Write(rect.Width);
        writer.Write(rect.Height);
    }

    public static Vector2 ReadPoint(this BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle());

    public static Rect ReadRect(this BinaryReader reader) =>
        new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
