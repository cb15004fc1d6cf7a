namespace Engine;

/// <summary>Size that an element asks for along one axis.</summary>
/// <param name="Min">The smallest size that the element gets, even if there isn't enough room.</param>
/// <param name="Preferred">The element gets this size if there is enough room.</param>
/// <param name="Flexible">Weight by which remaining room is distributed; 0 for none.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0);

/// <summary>A component that asks for a size, such as a text, an image or a row.</summary>
public interface ILayoutContent
{
    LayoutSize WantedSize(Axis axis);
}

/// <summary>
/// Calculates the sizes and positions of elements after a change. It does all widths first, as the height of a text depends on its width.
/// For each axis, it measures from children to parents, and then arranges from parents to children. This happens once a frame before
/// drawing, or at once on demand.
/// </summary>
public static class Layout
{
    /// <summary>Largest number of times that layouts are repeated in a frame, in case they keep changing each other.</summary>
    private const int MostRounds = 8;

    private static readonly Comparison<RectTransform> outermostFirst = static (a, b) => a.Depth - b.Depth;

    /// <summary>Lays out this rectangle, and all that are queued, at once.</summary>
    public static void RebuildNow(RectTransform rect)
    {
        Queue(RootOf(rect) ?? rect);
        RebuildPending(rect.Object.World);
    }

    /// <summary>Lays out all queued rectangles at once.</summary>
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

    /// <summary>Returns the size that a rectangle's components ask for. A <see cref="LayoutElement"/> overrides the others.</summary>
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

    /// <summary>Queues a new layout. Called after a rectangle's contents, or the size that it asks for, have changed.</summary>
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
        // The rectangle's layout is now up to date. If the rectangle is still queued, the queue skips it.
        rect.LayoutPending = false;
    }

    internal static void SizeSelf(RectTransform rect, Axis axis)
    {
        if (Find<SizeFitter>(rect) is { } sizer) sizer.SizeSelf(axis);
    }

    /// <summary>Returns the outermost rectangle whose layout depends on this one; null if there is none.</summary>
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
