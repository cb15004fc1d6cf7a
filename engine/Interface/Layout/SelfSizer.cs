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
        var (rect, own) = (RectTransform, RectTransform.Size);
        if (rule == AspectRule.WidthRulesHeight) rect.SetSize(Axis.Vertical, own.X / ratio);
        else if (rule == AspectRule.HeightRulesWidth) rect.SetSize(Axis.Horizontal, own.Y * ratio);
        else if (rect.Parent is RectTransform { Size: { X: > 0, Y: > 0 } room })
        {
            // Hanging on all four edges, it hears when the parent changes its size.
            (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (Anchors.LowerLeft, Anchors.UpperRight, default);
            rect.SetSize(room.X / room.Y > ratio == (rule == AspectRule.FitInside)
                ? new Vector2(room.Y * ratio, room.Y)
                : new Vector2(room.X, room.X / ratio));
        }
    }
}
