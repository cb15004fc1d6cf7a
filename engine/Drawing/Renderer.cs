namespace Engine;

/// <summary>How sprite masks affect a sprite.</summary>
public enum MaskInteraction
{
    None = 0,
    VisibleInsideMask = 1,
    VisibleOutsideMask = 2,
}

/// <summary>A position in the drawing order. Later layers cover earlier ones; within a layer, higher orders cover lower ones.</summary>
public readonly record struct DrawOrder(int Layer, int Order, MaskInteraction Mask = MaskInteraction.None)
{
    /// <summary>First is behind everything else, and Last is in front of everything else.</summary>
    public static readonly DrawOrder First = new(0, -Highest), Last = new(SortingLayers.Most, Highest);

    private const int Highest = (1 << 29) - 1;
}

/// <summary>A component that draws something, sorted by layer and order, never by depth.</summary>
public abstract class Renderer : Component
{
    private int layer = SortingLayers.Number(SortingLayers.Default);

    /// <summary>The name of the layer; see <see cref="SortingLayers"/>.</summary>
    public string SortingLayer
    {
        get => SortingLayers.Name(layer);
        set => layer = SortingLayers.Number(value);
    }

    /// <summary>
    /// Position within the layer; higher ones are in front. Among renderers with equal positions, the last to be enabled is in front.
    /// </summary>
    public int SortingOrder { get; set; }

    public MaskInteraction MaskInteraction { get; set; }

    /// <summary>False to hide this renderer without disabling the component. An invisible trail, for example, still grows.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>A shader effect; null for none.</summary>
    public Material? Material { get; set; }

    public DrawOrder DrawOrder => new(layer, SortingOrder, MaskInteraction);

    /// <summary>Adds what the camera sees of this component to the list.</summary>
    public abstract void Draw(DrawList list, Camera camera);
}
