namespace FumbleStar;

/// <summary>A place that cameras look at after a score, also when whoever stood there has danced on.</summary>
internal static class FocusTarget
{
    /// <summary>Marks where somebody stands now, in place of what was marked before.</summary>
    public static void Mark(ref Transform? target, Transform where)
    {
        target.OrNull()?.Object.Destroy();
        target = new SceneObject(nameof(FocusTarget)).Transform;
        target.Position = where.Position;
    }
}
