namespace Engine;

/// <summary>Overrides the sizes that the contents of its rectangle ask for. Null leaves a size to them.</summary>
public sealed class LayoutElement : InterfaceComponent
{
    public float? MinWidth { get; set => SetLayout(ref field, value); }
    public float? MinHeight { get; set => SetLayout(ref field, value); }
    public float? PreferredWidth { get; set => SetLayout(ref field, value); }
    public float? PreferredHeight { get; set => SetLayout(ref field, value); }
    public float? FlexibleWidth { get; set => SetLayout(ref field, value); }
    public float? FlexibleHeight { get; set => SetLayout(ref field, value); }

    /// <summary>The layout above passes over this rectangle, which stays where its anchors put it.</summary>
    public bool Ignored { get; set => SetLayout(ref field, value); }

    internal LayoutSize Override(LayoutSize wanted, Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(MinWidth ?? wanted.Min, PreferredWidth ?? wanted.Preferred, FlexibleWidth ?? wanted.Flexible)
        : new LayoutSize(MinHeight ?? wanted.Min, PreferredHeight ?? wanted.Preferred, FlexibleHeight ?? wanted.Flexible);
}
