namespace Engine;

/// <summary>Tells the layout above what this rectangle wants, in place of what its contents say. What is null is left to them.</summary>
public sealed class LayoutElement : InterfaceComponent
{
    private float? minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight;
    private bool ignored;

    public float? MinWidth { get => minWidth; set => SetLayout(ref minWidth, value); }
    public float? MinHeight { get => minHeight; set => SetLayout(ref minHeight, value); }
    public float? PreferredWidth { get => preferredWidth; set => SetLayout(ref preferredWidth, value); }
    public float? PreferredHeight { get => preferredHeight; set => SetLayout(ref preferredHeight, value); }
    public float? FlexibleWidth { get => flexibleWidth; set => SetLayout(ref flexibleWidth, value); }
    public float? FlexibleHeight { get => flexibleHeight; set => SetLayout(ref flexibleHeight, value); }

    /// <summary>The layout above passes over this rectangle, which stays where its anchors put it.</summary>
    public bool Ignored { get => ignored; set => SetLayout(ref ignored, value); }

    internal LayoutSize Override(LayoutSize wanted, Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(minWidth ?? wanted.Min, preferredWidth ?? wanted.Preferred, flexibleWidth ?? wanted.Flexible)
        : new LayoutSize(minHeight ?? wanted.Min, preferredHeight ?? wanted.Preferred, flexibleHeight ?? wanted.Flexible);
}
