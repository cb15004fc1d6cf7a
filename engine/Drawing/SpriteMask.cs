namespace Engine;

/// <summary>
/// An invisible shape that decides where masked pictures are visible: see <see cref="Renderer.MaskInteraction"/>. It acts on all of them,
/// or only on those from one order to another, so that many masks work side by side.
/// </summary>
public sealed class SpriteMask : Renderer
{
    private int backLayer = SortingLayers.Number(SortingLayers.Default);
    private int frontLayer = SortingLayers.Number(SortingLayers.Default);

    public Sprite? Sprite { get; set; }

    /// <summary>Act only from the back order to the front order, both included.</summary>
    public bool CustomRange { get; set; }

    public string BackSortingLayer
    {
        get => SortingLayers.Name(backLayer);
        set => backLayer = SortingLayers.Number(value);
    }

    public string FrontSortingLayer
    {
        get => SortingLayers.Name(frontLayer);
        set => frontLayer = SortingLayers.Number(value);
    }

    public int BackSortingOrder { get; set; }
    public int FrontSortingOrder { get; set; }

    public override void Draw(DrawList list, Camera camera)
    {
        if (Sprite is null) return;
        var from = CustomRange ? new DrawOrder(backLayer, BackSortingOrder) : DrawOrder.First;
        var to = CustomRange ? new DrawOrder(frontLayer, FrontSortingOrder) : DrawOrder.Last;
        list.Mask(from, to, Sprite, Transform.ToWorld);
    }
}
