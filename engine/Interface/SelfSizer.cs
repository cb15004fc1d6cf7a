using System.Numerics;

namespace Engine;

/// <summary>Sizes the rectangle that it stands on.</summary>
public abstract class SelfSizer : InterfaceComponent
{
    internal abstract void SizeSelf(Axis axis);
}

public enum Fit { Free, Min, Preferred }

/// <summary>Makes a rectangle as large as its contents want it.</summary>
public sealed class SizeFitter : SelfSizer
{
    private Fit width, height;

    public Fit Width { get => width; set => SetLayout(ref width, value); }
    public Fit Height { get => height; set => SetLayout(ref height, value); }

    internal override void SizeSelf(Axis axis)
    {
        var fit = axis == Axis.Horizontal ? width : height;
        if (fit == Fit.Free) return;
        var wanted = Layout.WantedSize(RectTransform, axis);
        RectTransform.SetSize(axis, fit == Fit.Min ? wanted.Min : wanted.Preferred);
    }
}

public enum AspectRule
{
    WidthRulesHeight,
    HeightRulesWidth,

    /// <summary>As large as fits into the parent.</summary>
    FitInside,

    /// <summary>As small as covers the parent.</summary>
    Cover,
}

/// <summary>Keeps a rectangle's width and height in proportion.</summary>
public sealed class AspectFitter : SelfSizer
{
    private AspectRule rule;
    private float ratio = 1;

    public AspectRule Rule { get => rule; set => SetLayout(ref rule, value); }

    /// <summary>Width over height.</summary>
    public float Ratio { get => ratio; set => SetLayout(ref ratio, value); }

    internal override void SizeSelf(Axis axis)
    {
        // Both lengths are known only when the heights have been handed out.
        if (axis == Axis.Horizontal) return;
        var own = RectTransform.Size;
        RectTransform.SetSize(rule switch
        {
            AspectRule.WidthRulesHeight => new Vector2(own.X, own.X / ratio),
            AspectRule.HeightRulesWidth => new Vector2(own.Y * ratio, own.Y),
            _ => Around(RectTransform.Parent is RectTransform parent ? parent.Size : own),
        });
    }

    private Vector2 Around(Vector2 room) => room.X / room.Y > ratio == (rule == AspectRule.FitInside)
        ? new Vector2(room.Y * ratio, room.Y)
        : new Vector2(room.X, room.X / ratio);
}
