namespace Engine;

/// <summary>How long a thing wants to be along one axis.</summary>
/// <param name="Min">It never gets less.</param>
/// <param name="Preferred">It gets this where there is room.</param>
/// <param name="Flexible">Its share of the room that is left over.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0);

/// <summary>A component that knows how large its rectangle should be: a text, a picture, a row of others.</summary>
public interface ILayoutContent
{
    LayoutSize WantedSize(Axis axis);
}

/// <summary>
/// Lays rectangles out where something changed: widths first, since a text's height depends on its width, and on each
/// axis from the inside out to learn what is wanted, then from the outside in to hand out what there is.
/// That happens once a frame before drawing, or at once on demand.
/// </summary>
public static class Layout
{
    /// <summary>Layouts that keep changing each other are left as they are after so many rounds.</summary>
    private const int MostRounds = 8;

    private static readonly Comparison<RectTransform> outermostFirst = static (a, b) => a.Depth - b.Depth;

    /// <summary>Lays out this rectangle and all else that waits for it, now.</summary>
    public static void RebuildNow(RectTransform rect)
    {
        Queue(RootOf(rect) ?? rect);
        RebuildPending(rect.Object.World);
    }

    /// <summary>Lays out all that waits for it, now.</summary>
    public static void RebuildPending(World world)
    {
        var (pending, working) = (world.PendingLayouts, world.WorkingLayouts);
        for (var round = 0; round < MostRounds && pending.Count > 0; round++)
        {
            working.AddRange(pending);
            pending.Clear();
            if (working.Count > 1) working.Sort(outermostFirst);
            foreach (var rect in working)
                if (rect.LayoutPending) Rebuild(rect);
            working.Clear();
        }
        foreach (var rect in pending) rect.LayoutPending = false;
        pending.Clear();
    }

    /// <summary>The size that a rectangle's components ask for. A <see cref="LayoutElement"/> overrides the others.</summary>
    public static LayoutSize WantedSize(RectTransform rect, Axis axis)
    {
        var wanted = default(LayoutSize);
        LayoutElement? element = null;
        foreach (var component in rect.Object.ComponentSpan)
        {
            if (!component.ActiveAndEnabled) continue;
            if (component is LayoutElement own) element = own;
            else if (component is ILayoutContent content)
            {
                var size = content.WantedSize(axis);
                wanted = new LayoutSize(
                    Math.Max(wanted.Min, size.Min), Math.Max(wanted.Preferred, size.Preferred), Math.Max(wanted.Flexible, size.Flexible));
            }
        }
        if (element is not null) wanted = element.Override(wanted, axis);
        return wanted with { Preferred = Math.Max(wanted.Min, wanted.Preferred) };
    }

    /// <summary>Queues a new layout after the contents of a rectangle, or the size that it wants, have changed.</summary>
    internal static void MarkChanged(RectTransform rect)
    {
        if (RootOf(rect) is { } root) Queue(root);
    }

    private static void Queue(RectTransform rect)
    {
        if (rect.LayoutPending || rect.Object.Destroyed) return;
        rect.LayoutPending = true;
        rect.Object.World.PendingLayouts.Add(rect);
    }

    private static void Rebuild(RectTransform root)
    {
        if (root.Object.ActiveInHierarchy)
        {
            Arrange(root, Axis.Horizontal);
            Arrange(root, Axis.Vertical);
        }
        root.LayoutPending = false;
    }

    private static void Arrange(RectTransform rect, Axis axis)
    {
        SizeSelf(rect, axis);
        if (RowOf(rect) is not { } row) return;
        row.Arrange(axis);
        foreach (var child in row.Arranged) Arrange(child, axis);
        // Changes made by arranging are done. Only layouts further inside, below plain rectangles, remain in the queue.
        rect.LayoutPending = false;
    }

    internal static void SizeSelf(RectTransform rect, Axis axis)
    {
        if (Find<SizeFitter>(rect) is { } sizer) sizer.SizeSelf(axis);
    }

    /// <summary>The outermost rectangle whose layout depends on this one, if any does.</summary>
    private static RectTransform? RootOf(RectTransform rect)
    {
        var root = RowOf(rect) is not null || Find<SizeFitter>(rect) is not null ? rect : null;
        for (var above = rect.Parent as RectTransform; above is not null && RowOf(above) is not null; above = above.Parent as RectTransform)
            root = above;
        return root;
    }

    private static RowLayout? RowOf(RectTransform rect) => Find<RowLayout>(rect);

    private static T? Find<T>(RectTransform rect) where T : Component
    {
        foreach (var component in rect.Object.ComponentSpan)
            if (component is T found && component.ActiveAndEnabled) return found;
        return null;
    }
}
