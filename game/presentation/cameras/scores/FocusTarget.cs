namespace FumbleStar;

/// <summary>Fixed position that cameras look at after a score, even if the scorer moves away.</summary>
internal static class FocusTarget
{
    /// <summary>Marks the current position of a transform, and removes the previous mark.</summary>
    public static void Mark(ref Transform? target, Transform where)
    {
        target.OrNull()?.Object.Destroy();
        target = new SceneObject(nameof(FocusTarget)).Transform;
        target.Position = where.Position;
    }
}
