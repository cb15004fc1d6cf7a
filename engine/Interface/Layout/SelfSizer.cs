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
