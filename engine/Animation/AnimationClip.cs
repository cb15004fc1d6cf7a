namespace Engine;

/// <summary>
/// One movement: lines over time for whatever it moves, by name. Its file format and all names that a track may have
/// are explained in content/animations/NOTES.md.
/// </summary>
public sealed class AnimationClip
{
    public required string Name { get; init; }

    /// <summary>Seconds from the first to the last drawing.</summary>
    public required float Length { get; init; }

    /// <summary>The second to which the end returns; null for a clip that stays at its end.</summary>
    public float? LoopFrom { get; init; }

    /// <summary>The way a second that leaves planted boots in their place, in units of the clip; negative backwards.</summary>
    public float Speed { get; init; }

    public IReadOnlyList<ClipEvent> Events { get; init; } = [];
    public IReadOnlyList<NumberTrack> Numbers { get; init; } = [];
    public IReadOnlyList<PictureTrack> Pictures { get; init; } = [];

    public bool Loops => LoopFrom is not null;

    public override string ToString() => Name;
}

/// <summary>Calls whoever has a method of that name; see <see cref="Animator"/>.</summary>
public readonly record struct ClipEvent(float Time, string Name);

public sealed record NumberTrack(string Name, Curve Curve);

/// <summary>Names of pictures, each from its second on. An empty name leaves the thing its own picture.</summary>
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
