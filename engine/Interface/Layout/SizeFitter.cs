namespace Engine;

/// <summary>Gives its rectangle the size that the contents ask for.</summary>
public sealed class SizeFitter : InterfaceComponent
{
    public bool FitsWidth { get; set => SetLayout(ref field, value); }
    public bool FitsHeight { get; set => SetLayout(ref field, value); }

    internal void SizeSelf(Axis axis)
    {
        if (axis == Axis.Horizontal ? FitsWidth : FitsHeight) RectTransform.SetSize(axis, Layout.WantedSize(RectTransform, axis).Preferred);
    }
}
