namespace Engine;

/// <summary>Makes a rectangle as large as its contents want it.</summary>
public sealed class SizeFitter : InterfaceComponent
{
    public bool FitsWidth { get; set => SetLayout(ref field, value); }
    public bool FitsHeight { get; set => SetLayout(ref field, value); }

    internal void SizeSelf(Axis axis)
    {
        if (axis == Axis.Horizontal ? FitsWidth : FitsHeight) RectTransform.SetSize(axis, Layout.WantedSize(RectTransform, axis).Preferred);
    }
}
