namespace Engine;

/// <summary>
/// An animation: named tracks with values over time. Its file format and all track names are described in content/animations/NOTES.md.
/// </summary>
public sealed class AnimationClip
{
    public required string Name { get; init; }

    /// <summary>Duration in seconds.</summary>
    public required float Length { get; init; }

    /// <summary>The time in seconds to which a loop returns at its end; null for a clip that doesn't loop.</summary>
    public float? LoopFrom { get; init; }

    /// <summary>
    /// Running speed at which the feet don't slide, in body units per second. Negative for running backwards, 0 if the figure doesn't run.
    /// </summary>
    public float Speed { get; init; }

    public IReadOnlyList<ClipEvent> Events { get; init; } = [];
    public IReadOnlyList<NumberTrack> Numbers { get; init; } = [];
    public IReadOnlyList<PictureTrack> Pictures { get; init; } = [];

    public bool Loops => LoopFrom is not null;

    public override string ToString() => Name;
}

/// <summary>An event in a clip. At its time, in seconds, the <see cref="Animator"/> calls the methods of its name.</summary>
public readonly record struct ClipEvent(float Time, string Name);

public sealed record NumberTrack(string Name, Curve Curve);

/// <summary>The sprites that a track shows, each with its start time in seconds. An empty name shows the object's own sprite.</summary>
public sealed record PictureTrack(string Name, (float From, string Picture)[] Pictures)
{
    public string At(float time)
    {
        var shown = "";
        foreach (var (from, picture) in Pictures)
            if (from <= time) shown = picture;
        return shown;
    }
}
