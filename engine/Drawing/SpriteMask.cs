namespace Engine;

/// <summary>
/// An invisible shape that hides the parts of sprites inside or outside it, depending on each sprite's
/// <see cref="Renderer.MaskInteraction"/>. The mask can be limited to a range of sorting orders, so that each player can have masks of
/// their own.
/// </summary>
public sealed class SpriteMask : Renderer
{
    private int backLayer = SortingLayers.Number(SortingLayers.Default);
    private int frontLayer = SortingLayers.Number(SortingLayers.Default);

    public Sprite? Sprite { get; set; }

    /// <summary>
    /// True to mask only sprites in a part of the drawing order, false to mask all. The part begins at BackSortingLayer and
    /// BackSortingOrder, and ends at FrontSortingLayer and FrontSortingOrder. Sprites at either end are masked, too.
    /// </summary>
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
