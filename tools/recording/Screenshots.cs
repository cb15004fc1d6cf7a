using Raylib_cs;
using Image = Raylib_cs.Image;

namespace Tools;

/// <summary>Saves pictures of a scripted run, each at a time that was given before the start.</summary>
public sealed class Screenshots
{
    private readonly List<(double Time, Action<double, Image> Keep)> wanted = [];
    private int next;

    /// <summary>The part of the window to keep, in pixels from the upper left corner; null for all of it.</summary>
    public Rectangle? Crop { get; init; }

    /// <summary>Time of the last picture, in seconds after the start of the run; null if there are no pictures.</summary>
    public double? End => wanted.Count == 0 ? null : wanted[^1].Time;

    public void AddShot(double time, string file) => Add(time, (_, picture) => Screenshot.Save(picture, file));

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
        for (; AreDue(time); next++)
        {
            var picture = Screenshot.Read();
            if (Crop is { } part) Raylib.ImageCrop(ref picture, part);
            wanted[next].Keep(wanted[next].Time, picture);
        }
    }
}
