namespace Engine;

/// <summary>All properties that an animator's clips change. They are looked up when a clip is played for the first time.</summary>
internal sealed class Bindings(SceneObject figure)
{
    private static readonly HashSet<(string Clip, string Track)> Reported = [];

    private readonly Puppet? puppet = figure.GetComponentInChildren<Puppet>(includeInactive: true);
    private readonly Dictionary<AnimationClip, BoundClip> clips = [];
    private readonly Dictionary<string, int> numberIndices = [];
    private readonly Dictionary<string, int> pictureIndices = [];

    public List<AnimatedValue> Numbers { get; } = [];
    public List<AnimatedPicture> Pictures { get; } = [];

    public BoundClip Bind(AnimationClip clip) =>
        clips.TryGetValue(clip, out var bound) ? bound : clips[clip] = BindNew(clip);

    private BoundClip BindNew(AnimationClip clip) => new(clip,
        [.. clip.Numbers.Select(track => IndexOf(track.Name, numberIndices, Numbers, TrackTargets.FindValue, clip))],
        [.. clip.Pictures.Select(track => IndexOf(track.Name, pictureIndices, Pictures, TrackTargets.FindPicture, clip))]);

    /// <summary>
    /// Returns the index in <see cref="Numbers"/> of the value that a track changes. Returns −1 if the figure has no such value, or if no
    /// clip with this track has been played.
    /// </summary>
    public int NumberOf(string track) => numberIndices.GetValueOrDefault(track, -1);

    private int IndexOf<T>(string track, Dictionary<string, int> places, List<T> things,
        Func<SceneObject, Puppet?, string, T?> find, AnimationClip clip) where T : class
    {
        if (places.TryGetValue(track, out var place)) return place;
        if (find(figure, puppet, track) is { } thing)
        {
            things.Add(thing);
            return places[track] = things.Count - 1;
        }
        if (Reported.Add((clip.Name, track)))
            EngineLog.Error($"{figure.Path}: the clip '{clip}' animates '{track}', which does not exist.");
        return places[track] = -1;
    }
}

/// <summary>
/// A clip with the indices in <see cref="Bindings"/> of the values and pictures that its tracks change; −1 if the figure has none.
/// </summary>
internal sealed record BoundClip(AnimationClip Clip, int[] Numbers, int[] Pictures);
