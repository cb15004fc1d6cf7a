using System.Numerics;

namespace Engine;

/// <summary>
/// Position and size of an interface element. Its rectangle is attached to two anchors, which are shares of the parent's size: (0, 0) is
/// the lower left corner, (1, 1) the upper right one. If the anchors differ, the rectangle stretches with the parent. The element's
/// position is that of its pivot, around which it rotates and scales.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private Vector2 size = new(100);

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set { anchorMin = value; UpdatePlace(); }
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set { anchorMax = value; UpdatePlace(); }
    }

    /// <summary>The point of the rectangle that is at its position, as a share of its size: (0, 0) is the lower left corner.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value) return;
            pivot = value;
            UpdatePlace(shapeChanged: true);
        }
    }

    /// <summary>
    /// Vector from the anchors to the pivot. If the two anchors differ, it starts between them, for example halfway if the pivot is 0.5.
    /// </summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set { anchoredPosition = value; UpdatePlace(); }
    }

    public float AnchoredX
    {
        get => anchoredPosition.X;
        set => AnchoredPosition = anchoredPosition with { X = value };
    }

    public float AnchoredY
    {
        get => anchoredPosition.Y;
        set => AnchoredPosition = anchoredPosition with { Y = value };
    }

    /// <summary>
    /// Size of the rectangle minus the distance between its anchors. Equal to the size if both anchors are the same point.
    /// </summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set { sizeDelta = value; UpdatePlace(); }
    }

    /// <summary>Vector from the lower left anchor to the rectangle's lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            sizeDelta -= change;
            anchoredPosition += change * (Vector2.One - pivot);
            UpdatePlace();
        }
    }

    /// <summary>Vector from the upper right anchor to the rectangle's upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            sizeDelta += change;
            anchoredPosition += change * pivot;
            UpdatePlace();
        }
    }

    public Vector2 Size => size;

    /// <summary>The rectangle in its own space, where the pivot is the origin.</summary>
    public Rect Rect => new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);

    public override Vector3 WorldCenter => ToWorldPoint(new Vector3(Rect.Center, 0));

    /// <summary>Returns the vector from this rectangle's centre to that of another object, in this rectangle's units.</summary>
    public Vector2 OffsetTo(Transform other)
    {
        var place = FromWorld(other.WorldCenter);
        return new Vector2(place.X, place.Y) - Rect.Center;
    }

    /// <summary>Sets the size, independent of the anchors.</summary>
    public void SetSize(Vector2 wanted) => SizeDelta += wanted - size;

    public void SetSize(Axis axis, float wanted)
    {
        var larger = wanted - size.Along(axis);
        if (larger != 0) SizeDelta = sizeDelta.With(axis, sizeDelta.Along(axis) + larger);
    }

    /// <summary>Anchors the rectangle to its parent's left or top edge, and sets its distance from there and its length.</summary>
    public void SetInset(Axis axis, float distance, float length)
    {
        var (anchor, share) = axis == Axis.Horizontal ? (0, pivot.X) : (1, pivot.Y - 1);
        anchorMin = anchorMin.With(axis, anchor);
        anchorMax = anchorMax.With(axis, anchor);
        sizeDelta = sizeDelta.With(axis, length);
        anchoredPosition = anchoredPosition.With(axis, (axis == Axis.Horizontal ? distance : -distance) + length * share);
        UpdatePlace();
    }

    /// <summary>Writes the corners in world space: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (own, toWorld) = (Rect, ToWorld);
        corners[0] = Vector3.Transform(new Vector3(own.X, own.Y, 0), toWorld);
        corners[1] = Vector3.Transform(new Vector3(own.X, own.Top, 0), toWorld);
        corners[2] = Vector3.Transform(new Vector3(own.Right, own.Top, 0), toWorld);
        corners[3] = Vector3.Transform(new Vector3(own.Right, own.Y, 0), toWorld);
    }

    /// <summary>Axis-aligned bounding box in world space.</summary>
    /// <param name="beyond">Margin on all sides, in the rectangle's own units.</param>
    public Rect WorldBounds(Vector2 beyond = default)
    {
        var toWorld = ToWorld;
        var middle = (Anchors.Center - pivot) * size;
        var (across, up) = (new Vector2(toWorld.M11, toWorld.M12), new Vector2(toWorld.M21, toWorld.M22));
        var center = new Vector2(toWorld.M41, toWorld.M42) + across * middle.X + up * middle.Y;
        var reach = size / 2 + beyond;
        var half = Vector2.Abs(across * reach.X) + Vector2.Abs(up * reach.Y);
        return new Rect(center.X - half.X, center.Y - half.Y, half.X * 2, half.Y * 2);
    }

    internal bool IsHitBy(Vector2 pixel) => Rect.Contains(FromScreen(pixel));

    /// <summary>
    /// Returns the point of the rectangle's plane that is seen at a pixel, in the rectangle's own space; float.MaxValue if the plane is
    /// seen edge-on.
    /// </summary>
    internal Vector2 FromScreen(Vector2 pixel)
    {
        // Solves pixel = origin + across * x + up * y for x and y.
        var toWorld = ToWorld;
        var (across, up) = (new Vector2(toWorld.M11, toWorld.M12), new Vector2(toWorld.M21, toWorld.M22));
        var offset = pixel - new Vector2(toWorld.M41, toWorld.M42);
        var area = Vector2.Cross(across, up);
        return MathF.Abs(area) < 1e-12f
            ? new Vector2(float.MaxValue)
            : new Vector2(Vector2.Cross(offset, up), Vector2.Cross(across, offset)) / area;
    }

    /// <summary>Calculates size and position from the anchors. If the size has changed, the children are updated too.</summary>
    private void UpdatePlace(bool shapeChanged = false)
    {
        var around = ParentRect();
        var newSize = around.Size * (anchorMax - anchorMin) + sizeDelta;
        var place = AnchorPoint(around) + anchoredPosition;
        if (place.X != localPosition.X || place.Y != localPosition.Y)
        {
            localPosition = new Vector3(place, localPosition.Z);
            MarkMoved();
        }
        if (newSize == size && !shapeChanged) return;
        size = newSize;
        for (var i = 0; i < ChildCount; i++) (Child(i) as RectTransform)?.UpdatePlace();
    }

    /// <summary>Returns the parent's rectangle, or an empty one if the parent has none.</summary>
    private Rect ParentRect() => Parent is RectTransform parent ? parent.Rect : default;

    private Vector2 AnchorPoint(Rect around) =>
        new Vector2(around.X, around.Y) + around.Size * (anchorMin + (anchorMax - anchorMin) * pivot);

    protected internal override Transform CreateForChild() => new RectTransform();

    protected internal override void ChildrenChanged() => Canvas.FindFor(this)?.MarkOrderChanged();

    private protected override void ParentSet() => UpdatePlace();

    private protected override void LocalPositionSet() =>
        anchoredPosition = new Vector2(localPosition.X, localPosition.Y) - AnchorPoint(ParentRect());
}

public enum Axis { Horizontal, Vertical }

internal static class AxisExtensions
{
    public static float Along(this Vector2 vector, Axis axis) => axis == Axis.Horizontal ? vector.X : vector.Y;

    public static Vector2 With(this Vector2 vector, Axis axis, float value) =>
        axis == Axis.Horizontal ? new Vector2(value, vector.Y) : new Vector2(vector.X, value);
}
