namespace Engine;

/// <summary>Keeps the short recordings that were played last decoded, and lets go of the others when they take too much room.</summary>
public sealed class SoundMemory(long capacity)
{
    /// <summary>Holds some ninety seconds of effects and speech.</summary>
    public static SoundMemory Shared { get; } = new(8 << 20);

    private readonly List<SoundClip> clips = [];

    public long Capacity => capacity;
    public long BytesHeld { get; private set; }

    /// <summary>Notes that a clip is wanted now. What still sounds of those that go lives on until it has ended.</summary>
    internal void Touch(SoundClip clip)
    {
        if (!clips.Remove(clip)) BytesHeld += clip.Bytes;
        clips.Add(clip);
        while (BytesHeld > capacity && clips.Count > 1)
        {
            BytesHeld -= clips[0].Bytes;
            clips[0].Forget();
            clips.RemoveAt(0);
        }
    }
}
