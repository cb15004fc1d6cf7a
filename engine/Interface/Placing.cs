using System.Numerics;

namespace Engine;

/// <summary>Puts an element in its place in the breath in which it is made: <c>button.Sized(320, 112).Pinned(Anchors.LowerRight, 48, 48)</c>.</summary>
public static class Placing
{
    /// <summary>Hangs the element by one of its points on the same point of its parent, at a distance inwards.</summary>
    public static T Pinned<T>(this T element, Vector2 point, float x = 0, float y = 0) where T : Component
    {
        var rect = (RectTransform)element.Transform;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = point;
        rect.AnchoredPosition = new Vector2(point.X > 0.5f ? -x : x, point.Y > 0.5f ? -y : y);
        return element;
    }

    /// <summary>Puts the element where a drawing has it: counted from the parent's upper left corner.</summary>
    public static T Placed<T>(this T element, float left, float top) where T : Component
    {
        var rect = (RectTransform)element.Transform;
        rect.SetInset(Axis.Horizontal, left, rect.Size.X);
        rect.SetInset(Axis.Vertical, top, rect.Size.Y);
        return element;
    }

    /// <summary>Gives the element a size. One that hangs by its parent's upper left corner, as in a drawing, keeps its own there.</summary>
    public static T Sized<T>(this T element, float width, float height) where T : Component
    {
        var rect = (RectTransform)element.Transform;
        var larger = new Vector2(width, height) - rect.Size;
        rect.SetSize(new Vector2(width, height));
        var hangsByCorner = rect.AnchorMin == Anchors.UpperLeft && rect.AnchorMax == Anchors.UpperLeft && rect.Pivot == Anchors.Center;
        if (hangsByCorner) rect.AnchoredPosition += larger * new Vector2(0.5f, -0.5f);
        return element;
    }

    /// <summary>Lets the element fill its parent but for some room along the edges.</summary>
    public static T Filling<T>(this T element, Padding free = default) where T : Component
    {
        var rect = (RectTransform)element.Transform;
        (rect.AnchorMin, rect.AnchorMax) = (Anchors.LowerLeft, Anchors.UpperRight);
        rect.OffsetMin = new Vector2(free.Left, free.Bottom);
        rect.OffsetMax = new Vector2(-free.Right, -free.Top);
        return element;
    }
}
