using System.Numerics;

namespace Engine;

/// <summary>Draws a trail behind a moving object.</summary>
public sealed class TrailRenderer : Renderer, ITinted
{
    /// <summary>The shortest distance between two recorded positions, in world units.</summary>
    private const float StepLength = 0.1f;

    private readonly Ribbon ribbon = new();
    private readonly Queue<(double Time, Vector3 Place)> path = new();
    private Vector3 lastPlace;

    /// <summary>Seconds until a part of the trail disappears.</summary>
    public float Seconds { get; set; } = 0.5f;

    /// <summary>Width in world units at each position along the trail. Position 0 is its far end, 1 the object.</summary>
    public Curve Width { get => ribbon.Width; set => ribbon.Width = value; }
    public Gradient Colors { get => ribbon.Colors; set => ribbon.Colors = value; }

    /// <summary>Tint of the whole trail, which is multiplied with <see cref="Colors"/>.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>False to record no new positions, so that the trail only disappears.</summary>
    public bool Emitting { get; set; } = true;

    public void Clear() => path.Clear();

    protected override void OnDisable() => Clear();

    protected override void OnLateFrame()
    {
        while (path.TryPeek(out var oldest) && oldest.Time < Clock.Time - Seconds) path.Dequeue();
        if (Emitting && (path.Count == 0 || Vector3.Distance(lastPlace, Transform.Position) >= StepLength))
            path.Enqueue((Clock.Time, lastPlace = Transform.Position));
    }

    public override void Draw(DrawList list, Camera camera)
    {
        ribbon.Begin();
        // Skips the newest recorded position if the object is very close to it. Otherwise the trail's round end would overlap itself.
        var here = Transform.Position;
        var left = Emitting && Vector3.Distance(lastPlace, here) < StepLength / 2 ? path.Count - 1 : path.Count;
        foreach (var (_, place) in path)
            if (left-- > 0) ribbon.Add(place);
        if (Emitting && path.Count > 0) ribbon.Add(here);
        ribbon.Draw(list, DrawOrder, Color, Material);
    }
}
