namespace Engine;

/// <summary>
/// Caches decoded short recordings. If they use too much memory, the least recently played ones are removed.
/// </summary>
public sealed class SoundCache(long capacity)
{
    /// <summary>The game's cache. Its 8 MB are enough for about ninety seconds of effects and speech.</summary>
    public static SoundCache Shared { get; } = new(8 << 20);

    private readonly List<SoundClip> clips = [];

    public long Capacity => capacity;
    public long BytesHeld { get; private set; }

    /// <summary>
    /// Marks a clip as used now, and removes others if necessary. Sounds that are playing a removed clip aren't interrupted.
    /// </summary>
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
