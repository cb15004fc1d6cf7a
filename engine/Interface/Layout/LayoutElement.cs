namespace Engine;

/// <summary>Overrides the size that the other components of the object ask for. A property that is null overrides nothing.</summary>
public sealed class LayoutElement : InterfaceComponent
{
    public float? MinWidth { get; set => SetLayout(ref field, value); }
    public float? MinHeight { get; set => SetLayout(ref field, value); }
    public float? PreferredWidth { get; set => SetLayout(ref field, value); }
    public float? PreferredHeight { get; set => SetLayout(ref field, value); }
    public float? FlexibleWidth { get; set => SetLayout(ref field, value); }
    public float? FlexibleHeight { get; set => SetLayout(ref field, value); }

    /// <summary>True if the parent's layout skips this element. Its anchors then determine its position.</summary>
    public bool Ignored { get; set => SetLayout(ref field, value); }

    internal LayoutSize Override(LayoutSize wanted, Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(MinWidth ?? wanted.Min, PreferredWidth ?? wanted.Preferred, FlexibleWidth ?? wanted.Flexible)
        : new LayoutSize(MinHeight ?? wanted.Min, PreferredHeight ?? wanted.Preferred, FlexibleHeight ?? wanted.Flexible);
}
