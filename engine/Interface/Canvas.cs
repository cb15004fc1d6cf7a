using System.Numerics;

namespace Engine;

public enum CanvasPlace
{
    /// <summary>Drawn in front of everything that cameras show. One world unit is one pixel of the screen.</summary>
    Screen,

    /// <summary>
    /// Drawn in front of <see cref="Canvas.Camera"/>. The canvas fills the camera's view, and is sorted among the sprites.
    /// </summary>
    Camera,

    /// <summary>Drawn among the objects of the scene, with the position, rotation and scale of its transform.</summary>
    World,
}

/// <summary>
/// Root of a tree of interface elements, which are drawn in the order of the tree, from back to front. A canvas on the screen or in front
/// of a camera fills the view, and is scaled so that layouts for 1920×1080 pixels fit every window. A canvas inside another one has its own
/// layer and sorting order, for example to lift a dragged card over the rest.
/// </summary>
public sealed class Canvas : Renderer
{
    /// <summary>World units between a camera and the canvas that is drawn in front of it.</summary>
    private const float Distance = 10;

    /// <summary>Screen size in pixels for which the interface is designed.</summary>
    private static readonly Vector2 referenceSize = new(1920, 1080);

    private readonly CanvasOrder order = new();

    /// <summary>Creates a canvas at the root of the scene that is being built or, if there is none, of the active scene.</summary>
    public static Canvas Create(string name, int sortingOrder = 0) =>
        new SceneObject(name, null, new RectTransform()).AddComponent<Canvas>(canvas => canvas.SortingOrder = sortingOrder);

    public RectTransform RectTransform => (RectTransform)Object.Transform;

    public CanvasPlace Place { get; set; }

    /// <summary>
    /// The camera in front of which the canvas is drawn. For a canvas in the world: the camera through which the user points at it.
    /// </summary>
    public Camera? Camera { get; set; }

    /// <summary>
    /// How the canvas is scaled to the screen: by the screen's width (0), by its height (1), or by a mix of both (between 0 and 1). Null
    /// scales it so that the whole reference size fits.
    /// </summary>
    public float? Match { get; set; }

    /// <summary>Returns the nearest canvas at or above a transform.</summary>
    internal static Canvas? FindFor(Transform? transform)
    {
        for (; transform is RectTransform; transform = transform.Parent)
            if (transform.Object.GetComponent<Canvas>() is { } canvas) return canvas;
        return null;
    }

    /// <summary>
    /// The outermost canvas that contains this one, or this one itself. Its <see cref="Place"/> and camera apply to all canvases inside.
    /// </summary>
    private Canvas Root => FindFor(Transform.Parent)?.Root ?? this;

    /// <summary>The camera through which the user sees the canvas and points at it; null if none is set.</summary>
    internal Camera? ViewingCamera
    {
        get
        {
            var root = Root;
            return root.Place == CanvasPlace.Screen ? World.Interface.ScreenCamera : root.Camera.OrNull();
        }
    }

    protected override void OnEnable()
    {
        World.Interface.Canvases.Add(this);
        FitToScreen();
        MarkOrderChanged();
        FindFor(Transform.Parent)?.MarkOrderChanged();
    }

    protected override void OnDisable()
    {
        World.Interface.Canvases.Remove(this);
        FindFor(Transform.Parent)?.MarkOrderChanged();
    }

    /// <summary>True if the canvas has an active label. Labels of canvases inside it don't count.</summary>
    internal bool HasLabels => order.HasLabels(this);

    /// <summary>Must be called after elements were added, removed or moved within the tree.</summary>
    internal void MarkOrderChanged() => order.Invalidate();

    /// <summary>Adapts the canvas to the screen's size. A canvas inside another one, or in the world, keeps its size.</summary>
    internal void FitToScreen()
    {
        if (Root.Place == CanvasPlace.Screen) Object.Layer = ScreenCamera.Layer;
        if (Place == CanvasPlace.World || Transform.Parent is RectTransform || ViewingCamera is not { } camera) return;
        var pixels = camera.PixelRect.Size;
        if (pixels.X <= 0 || pixels.Y <= 0) return; // a minimized window
        var view = camera.Transform;
        var size = pixels / PixelsPerUnit(pixels);
        RectTransform.Pivot = Anchors.Center;
        RectTransform.SetSize(size);
        RectTransform.Position = Place == CanvasPlace.Screen ? new Vector3(pixels / 2, 0) : view.Position + view.Forward * Distance;
        RectTransform.Rotation = view.Rotation;
        RectTransform.LocalScale = new Vector3(VisibleHeight(camera) / size.Y);
    }

    /// <summary>Returns the number of pixels for one unit of the canvas, on a screen of this size in pixels.</summary>
    internal float PixelsPerUnit(Vector2 pixels)
    {
        var scale = pixels / referenceSize;
        return Match is { } match
            ? MathF.Exp(MathF.Log(scale.X) * (1 - match) + MathF.Log(scale.Y) * match)
            : MathF.Min(scale.X, scale.Y);
    }

    private static float VisibleHeight(Camera camera) => 2 * (camera.Orthographic
        ? camera.OrthographicSize
        : Distance * MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians));

    public override void Draw(DrawList list, Camera camera)
    {
        var root = Root;
        var isVisible = root.Place switch
        {
            CanvasPlace.World => true,
            CanvasPlace.Screen => World.Interface.IsScreen(camera),
            _ => ReferenceEquals(camera, ViewingCamera),
        };
        if (isVisible) order.Draw(this, list);
    }

    /// <summary>True if the other canvas is drawn over this one.</summary>
    internal bool IsBehind(Canvas other)
    {
        var (own, others) = (DrawOrder, other.DrawOrder);
        return (ViewingCamera?.Order ?? 0, own.Layer, own.Order)
            .CompareTo((other.ViewingCamera?.Order ?? 0, others.Layer, others.Order)) < 0;
    }

    /// <summary>Returns the topmost element that catches pointers at a point of the screen.</summary>
    internal Graphic? At(Vector2 pixel, SceneObject? except) =>
        ViewingCamera is { } camera ? order.At(this, ViewRay.Through(camera, pixel), except) : null;
}
