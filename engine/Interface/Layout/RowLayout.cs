using System.Numerics;

namespace Engine;

/// <summary>Arranges its children side by side.</summary>
public sealed class HorizontalLayout() : RowLayout(Axis.Horizontal);

/// <summary>Arranges its children one below the other.</summary>
public sealed class VerticalLayout() : RowLayout(Axis.Vertical);

/// <summary>
/// Arranges its children one after another along one axis. If there is too little room, they shrink from their preferred to their minimum
/// size. Remaining room goes to the flexible ones. Inactive children, and those with an ignored layout element, are skipped.
/// </summary>
public abstract class RowLayout : InterfaceComponent, ILayoutContent
{
    private readonly Axis mainAxis;
    private readonly List<LayoutSize> childSizes = [];
    private LayoutSize total;
    private (bool Width, bool Height) controls = (true, true);
    private (bool Width, bool Height) expands;

    private protected RowLayout(Axis along) => mainAxis = along;

    /// <summary>The children that the row arranges, without skipped ones. Updated whenever the row is measured.</summary>
    internal List<RectTransform> Arranged { get; } = [];

    public Padding Padding { get; set => SetLayout(ref field, value); }

    /// <summary>Alignment of children that don't fill the row, as a share of the free room: (0, 1) is the upper left.</summary>
    public Vector2 ChildAlignment { get; set => SetLayout(ref field, value); } = Anchors.UpperLeft;

    public float Spacing { get; set => SetLayout(ref field, value); }

    /// <summary>True if the last child comes first.</summary>
    public bool Reversed { get; set => SetLayout(ref field, value); }

    /// <summary>True if the children get the width that they ask for. Otherwise, they keep their own.</summary>
    public bool ControlWidth { get => controls.Width; set => SetLayout(ref controls.Width, value); }

    public bool ControlHeight { get => controls.Height; set => SetLayout(ref controls.Height, value); }

    /// <summary>True if the children share the whole width, even if they ask for less.</summary>
    public bool ExpandWidth { get => expands.Width; set => SetLayout(ref expands.Width, value); }

    public bool ExpandHeight { get => expands.Height; set => SetLayout(ref expands.Height, value); }

    private bool Controls(Axis axis) => axis == Axis.Horizontal ? controls.Width : controls.Height;
    private bool Expands(Axis axis) => axis == Axis.Horizontal ? expands.Width : expands.Height;

    /// <summary>Returns the size that the children need together, and stores their sizes for <see cref="Arrange"/>.</summary>
    public LayoutSize WantedSize(Axis axis)
    {
        FindArranged();
        childSizes.Clear();
        float min = 0, preferred = 0, flexible = 0;
        foreach (var child in Arranged)
        {
            var size = MeasureChild(child, axis);
            childSizes.Add(size);
            if (axis == mainAxis)
                (min, preferred, flexible) = (min + size.Min, preferred + size.Preferred, flexible + size.Flexible);
            else
                (min, preferred, flexible) =
                    (Math.Max(min, size.Min), Math.Max(preferred, size.Preferred), Math.Max(flexible, size.Flexible));
        }
        var around = Padding.Both(axis) + (axis == mainAxis ? Spacing * Math.Max(0, Arranged.Count - 1) : 0);
        return total = new LayoutSize(min + around, preferred + around, flexible);
    }

    private void FindArranged()
    {
        Arranged.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (child is not RectTransform rect || !child.Object.ActiveSelf) continue;
            if (child.Object.GetComponent<LayoutElement>() is not { Ignored: true }) Arranged.Add(rect);
        }
    }

    private LayoutSize MeasureChild(RectTransform child, Axis axis)
    {
        LayoutSize size;
        if (Controls(axis)) size = Layout.WantedSize(child, axis);
        else
        {
            Layout.SizeSelf(child, axis);
            size = new LayoutSize(child.Size.Along(axis), child.Size.Along(axis));
        }
        return Expands(axis) ? size with { Flexible = Math.Max(1, size.Flexible) } : size;
    }

    /// <summary>Positions the children along an axis. Also sets their width or height if ControlWidth or ControlHeight is true.</summary>
    internal void Arrange(Axis axis)
    {
        WantedSize(axis);
        if (axis == mainAxis) PlaceAlong(axis);
        else PlaceAcross(axis);
    }

    private void PlaceAlong(Axis axis)
    {
        var room = RectTransform.Size.Along(axis);
        var surplus = room - total.Preferred;
        var share = total.Preferred > total.Min ? Math.Clamp((room - total.Min) / (total.Preferred - total.Min), 0, 1) : 1;
        var growth = surplus > 0 && total.Flexible > 0 ? surplus / total.Flexible : 0;
        var at = Padding.Before(axis) + (surplus > 0 && total.Flexible == 0 ? surplus * AlignmentAlong(axis) : 0);
        for (var i = 0; i < Arranged.Count; i++)
        {
            var index = Reversed ? Arranged.Count - 1 - i : i;
            var size = childSizes[index];
            var length = size.Min + (size.Preferred - size.Min) * share + size.Flexible * growth;
            PlaceChild(Arranged[index], axis, at, length);
            at += length + Spacing;
        }
    }

    private void PlaceAcross(Axis axis)
    {
        var room = RectTransform.Size.Along(axis) - Padding.Both(axis);
        for (var i = 0; i < Arranged.Count; i++)
        {
            var size = childSizes[i];
            var length = size.Flexible > 0 ? Math.Max(room, size.Min) : Math.Clamp(room, size.Min, size.Preferred);
            PlaceChild(Arranged[i], axis, Padding.Before(axis) + (room - length) * AlignmentAlong(axis), length);
        }
    }

    /// <summary>Positions a child in its part of the row. The child fills that part, or keeps its size and is aligned in it.</summary>
    private void PlaceChild(RectTransform child, Axis axis, float at, float length)
    {
        if (Controls(axis))
        {
            child.SetInset(axis, at, length);
            return;
        }
        var own = child.Size.Along(axis);
        child.SetInset(axis, at + (length - own) * AlignmentAlong(axis), own);
    }

    /// <summary>Returns the alignment along an axis as a share, counted from the left or the top.</summary>
    private float AlignmentAlong(Axis axis) => axis == Axis.Horizontal ? ChildAlignment.X : 1 - ChildAlignment.Y;
}
