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
    public Fit Width { get; set => SetLayout(ref field, value); }
    public Fit Height { get; set => SetLayout(ref field, value); }

    internal override void SizeSelf(Axis axis)
    {
        var fit = axis == Axis.Horizontal ? Width : Height;
        if (fit == Fit.Free) return;
        var wanted = Layout.WantedSize(RectTransform, axis);
        RectTransform.SetSize(axis, fit == Fit.Min ? wanted.Min : wanted.Preferred);
    }
}
