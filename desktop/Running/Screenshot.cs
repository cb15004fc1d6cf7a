using Engine;
using Raylib_cs;
using Image = Raylib_cs.Image;

namespace Desktop;

/// <summary>Saves pictures of the window.</summary>
public static unsafe class Screenshot
{
    /// <summary>Reads the latest frame. Must be called before it is presented.</summary>
    public static Image Read()
    {
        Rlgl.DrawRenderBatchActive();
        var size = GameWindow.Size;
        return new Image
        {
            Data = Rlgl.ReadScreenPixels((int)size.X, (int)size.Y),
            Width = (int)size.X,
            Height = (int)size.Y,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
    }

    /// <summary>Writes a picture to a PNG file and unloads it.</summary>
    public static void Save(Image picture, string file)
    {
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        using var kind = ".png".ToUtf8Buffer();
        int length;
        var png = Raylib.ExportImageToMemory(picture, kind.AsPointer(), &length);
        try
        {
            // .NET writes the file, because Raylib can't open paths with non-ASCII characters on Windows.
            File.WriteAllBytes(file, new ReadOnlySpan<byte>(png, length));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"The picture could not be written to {file}. {fault.Message}");
        }
        Raylib.MemFree(png);
        Raylib.UnloadImage(picture);
    }
}
