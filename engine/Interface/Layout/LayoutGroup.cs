using System.Numerics;

namespace Engine;

/// <summary>Room kept free along the four edges.</summary>
public readonly record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all) : this(all, all, all, all) { }
    public Padding(float horizontal, float vertical) : this(horizontal, vertical, horizontal, vertical) { }

    internal float Before(Axis axis) => axis == Axis.Horizontal ? Left : Top;
    internal float Both(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;
}

/// <summary>Places its children by a rule. Those that are switched off, or whose layout element says so, are left out.</summary>
public abstract class LayoutGroup : InterfaceComponent, ILayoutContent
{
    public Padding Padding { get; set => SetLayout(ref field, value); }

    /// <summary>Where the children stand in room that they do not fill, as a share of it.</summary>
    public Vector2 ChildAlignment { get; set => SetLayout(ref field, value); } = Anchors.UpperLeft;

    /// <summary>The children that take part, as of the last measuring.</summary>
    internal List<RectTransform> Arranged { get; } = [];

    public LayoutSize WantedSize(Axis axis)
    {
        FindArranged();
        return Measure(axis);
    }

    internal void Arrange(Axis axis)
    {
        FindArranged();
        Measure(axis);
        Place(axis);
    }

    /// <summary>Asks the children what they want, remembers it and adds it up.</summary>
    private protected abstract LayoutSize Measure(Axis axis);

    /// <summary>Gives the children their places, and their sizes where this decides them.</summary>
    private protected abstract void Place(Axis axis);

    private void FindArranged()
    {
        Arranged.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (child is RectTransform rect && child.Object.ActiveSelf && child.Object.GetComponent<LayoutElement>() is not { Ignored: true })
                Arranged.Add(rect);
        }
    }

    /// <summary>The share, counted from the left or the top, at which the children stand along an axis.</summary>
    private protected float AlignmentAlong(Axis axis) => axis == Axis.Horizontal ? ChildAlignment.X : 1 - ChildAlignment.Y;
}
