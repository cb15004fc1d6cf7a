using System.Numerics;

namespace Engine;

/// <summary>Base of everything that an interface element draws within its rectangle, such as images and labels.</summary>
public abstract class Graphic : InterfaceComponent, ITinted
{
    /// <summary>The nearest group at or above the graphic; null for none. Updated when the canvas collects its elements.</summary>
    internal CanvasGroup? Group;

    /// <summary>Tint, which is multiplied with the colours of the picture.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>A second tint, by which a control, such as a button, shows its state.</summary>
    internal Color StateTint { get; set; } = Color.White;

    /// <summary>True if the graphic stops pointers, so that they reach nothing behind it.</summary>
    public bool CatchesPointers { get; set; } = true;

    /// <summary>A shader effect, such as <see cref="Material.Grey"/> for locked items. Null for none.</summary>
    public Material? Material { get; set; }

    /// <summary>Mirrors the picture horizontally.</summary>
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Axis-aligned bounding box of everything that the graphic draws, in world space.</summary>
    internal virtual Rect WorldReach => RectTransform.WorldBounds();

    protected override void OnEnable()
    {
        base.OnEnable();
        Canvas.FindFor(Transform)?.MarkOrderChanged();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Canvas.FindFor(Transform)?.MarkOrderChanged();
    }

    internal void Draw(DrawList list, in DrawOrder order)
    {
        var tint = Color * StateTint;
        if (Group is { } group) tint.A *= group.TotalAlpha;
        if (tint.A <= 0 || Destroyed) return;
        if (FlipX || FlipY) Draw(list, order, Mirrored(), tint);
        else Draw(list, order, RectTransform.ToWorld, tint);
    }

    private protected abstract void Draw(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Color tint);

    private Matrix4x4 Mirrored()
    {
        var middle = new Vector3(RectTransform.Rect.Center, 0);
        return Matrix4x4.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1, 1, middle) * RectTransform.ToWorld;
    }

    internal bool Catches(Vector2 pixel) =>
        CatchesPointers && !Destroyed && Group is not { AllCatchPointers: false } && RectTransform.IsHitBy(pixel);
}
