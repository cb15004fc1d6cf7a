using System.Numerics;

namespace Engine;

/// <summary>
/// Methods that position an interface element and return it: <c>button.Sized(320, 112).Pinned(Anchors.LowerRight, 48, 48)</c>.
/// </summary>
public static class Placing
{
    /// <summary>Anchors a point of the element to the same point of its parent.</summary>
    /// <param name="x">Distance to the right of the parent's point. If the point is on the right edge, distance to its left.</param>
    /// <param name="y">Distance above the parent's point. If the point is on the upper edge, distance below it.</param>
    public static RectTransform Pinned(this RectTransform rect, Vector2 point, float x = 0, float y = 0)
    {
        rect.Anchored(point, by: point).AnchoredPosition = new Vector2(point.X > 0.5f ? -x : x, point.Y > 0.5f ? -y : y);
        return rect;
    }

    /// <summary>
    /// Anchors the element to a point of its parent, or stretches it between two points. Its offset from the anchors doesn't change.
    /// </summary>
    /// <param name="by">The new pivot; null to keep the old one.</param>
    public static RectTransform Anchored(this RectTransform rect, Vector2 from, Vector2? to = null, Vector2? by = null)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (from, to ?? from, by ?? rect.Pivot);
        return rect;
    }

    /// <summary>Places the element at a distance from the left and top edges of its parent.</summary>
    public static RectTransform Placed(this RectTransform rect, float left, float top)
    {
        rect.SetInset(Axis.Horizontal, left, rect.Size.X);
        rect.SetInset(Axis.Vertical, top, rect.Size.Y);
        return rect;
    }

    /// <summary>
    /// Sets the size. An element that is anchored to its parent's upper left corner grows to the right and downwards, others around their
    /// pivot.
    /// </summary>
    public static RectTransform Sized(this RectTransform rect, float width, float height)
    {
        var larger = new Vector2(width, height) - rect.Size;
        rect.SetSize(new Vector2(width, height));
        var hangsByCorner = rect.AnchorMin == Anchors.UpperLeft && rect.AnchorMax == Anchors.UpperLeft && rect.Pivot == Anchors.Center;
        if (hangsByCorner) rect.AnchoredPosition += larger * new Vector2(0.5f, -0.5f);
        return rect;
    }

    /// <summary>Makes the element fill its parent, except for a margin along the edges.</summary>
    public static RectTransform FillingParent(this RectTransform rect, Padding free = default)
    {
        rect.Anchored(Anchors.LowerLeft, Anchors.UpperRight);
        rect.OffsetMin = new Vector2(free.Left, free.Bottom);
        rect.OffsetMax = new Vector2(-free.Right, -free.Top);
        return rect;
    }

    // --- The same methods for components ---

    public static T Pinned<T>(this T part, Vector2 point, float x = 0, float y = 0) where T : Component
    {
        ((RectTransform)part.Transform).Pinned(point, x, y);
        return part;
    }

    public static T Anchored<T>(this T part, Vector2 from, Vector2? to = null, Vector2? by = null) where T : Component
    {
        ((RectTransform)part.Transform).Anchored(from, to, by);
        return part;
    }

    public static T Placed<T>(this T part, float left, float top) where T : Component
    {
        ((RectTransform)part.Transform).Placed(left, top);
        return part;
    }

    public static T Sized<T>(this T part, float width, float height) where T : Component
    {
        ((RectTransform)part.Transform).Sized(width, height);
        return part;
    }

    public static T FillingParent<T>(this T part, Padding free = default) where T : Component
    {
        ((RectTransform)part.Transform).FillingParent(free);
        return part;
    }
}
