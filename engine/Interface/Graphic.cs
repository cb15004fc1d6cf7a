using System.Numerics;

namespace Engine;

/// <summary>Something that an interface element shows within its rectangle.</summary>
public abstract class Graphic : InterfaceComponent, ITinted
{
    /// <summary>The nearest group around it, updated when the canvas gathers its elements.</summary>
    internal CanvasGroup? Group;

    /// <summary>Whether it is on the screen itself, where a unit of the world is a pixel.</summary>
    internal bool LiesOnPixels;

    /// <summary>Multiplied with the picture's own colours.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Multiplied by the control to which it belongs, to show its state.</summary>
    internal Color StateTint { get; set; } = Color.White;

    /// <summary>Whether pointers stop here, so that neither elements nor the game behind notice them.</summary>
    public bool CatchesPointers { get; set; } = true;

    /// <summary>An effect, such as <see cref="Material.Grey"/> for locked things; null draws the picture as it is.</summary>
    public Material? Material { get; set; }

    /// <summary>Mirrors the picture about the middle of its rectangle.</summary>
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Axis-aligned bounding box of everything that it draws, in world space.</summary>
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

    internal bool Catches(ViewRay ray) =>
        CatchesPointers && !Destroyed && Group is not { AllCatchPointers: false } && RectTransform.IsHitBy(ray);
}
