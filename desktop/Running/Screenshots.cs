using Engine;
using Raylib_cs;
using Image = Raylib_cs.Image;

namespace Desktop;

/// <summary>Saves pictures of a scripted run, each at a time that was given before the start.</summary>
public sealed unsafe class Screenshots
{
    private readonly List<(double Time, Action<double, Image> Keep)> wanted = [];
    private int next;

    /// <summary>The part of the window to keep, in pixels from the upper left corner; null for all of it.</summary>
    public Rectangle? Crop { get; init; }

    /// <summary>Time of the last picture, in seconds after the start of the run; null if there are no pictures.</summary>
    public double? End => wanted.Count == 0 ? null : wanted[^1].Time;

    public void AddShot(double time, string file) => Add(time, (_, picture) => Save(picture, file));

    public void AddStrip(double from, double to, int count, string file, int? columns)
    {
        var strip = new FilmStrip(file, count, columns);
        for (var i = 0; i < count; i++) Add(count == 1 ? from : from + (to - from) * i / (count - 1), strip.Add);
    }

    private void Add(double time, Action<double, Image> keep)
    {
        var place = wanted.FindIndex(other => other.Time > time);
        wanted.Insert(place < 0 ? wanted.Count : place, (time, keep));
    }

    public bool AreDue(double time) => next < wanted.Count && wanted[next].Time <= time;

    /// <summary>Takes all pictures that are due, from the latest frame. Must be called before that frame is presented.</summary>
    public void Take(double time)
    {
        for (; AreDue(time); next++) wanted[next].Keep(wanted[next].Time, Read());
    }

    /// <summary>Saves a picture that the game itself has requested.</summary>
    public void Take(string file) => Save(Read(), file);

    private Image Read()
    {
        Rlgl.DrawRenderBatchActive();
        var size = GameWindow.Size;
        var picture = new Image
        {
            Data = Rlgl.ReadScreenPixels((int)size.X, (int)size.Y),
            Width = (int)size.X,
            Height = (int)size.Y,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        if (Crop is { } part) Raylib.ImageCrop(ref picture, part);
        return picture;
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
