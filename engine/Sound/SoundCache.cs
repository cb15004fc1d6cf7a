namespace Engine;

/// <summary>
/// Caches decoded short recordings. When they take too much room, those that were not played for the longest time are removed.
/// </summary>
public sealed class SoundCache(long capacity)
{
    /// <summary>Holds some ninety seconds of effects and speech.</summary>
    public static SoundCache Shared { get; } = new(8 << 20);

    private readonly List<SoundClip> clips = [];

    public long Capacity => capacity;
    public long BytesHeld { get; private set; }

    /// <summary>Marks a clip as used now. A sound that still plays a removed clip keeps its samples until it has ended.</summary>
    internal void Touch(SoundClip clip)
    {
        if (!clips.Remove(clip)) BytesHeld += clip.Bytes;
        clips.Add(clip);
        while (BytesHeld > capacity && clips.Count > 1)
        {
            BytesHeld -= clips[0].Bytes;
            clips[0].DropSamples();
            clips.RemoveAt(0);
        }
    }
}
