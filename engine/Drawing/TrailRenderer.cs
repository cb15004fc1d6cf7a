using System.Numerics;

namespace Engine;

/// <summary>A band behind a moving object, which vanishes from its old end.</summary>
public sealed class TrailRenderer : Renderer, ITinted
{
    /// <summary>The shortest distance between two recorded places, in world units.</summary>
    private const float StepLength = 0.1f;

    private readonly Ribbon ribbon = new();
    private readonly Queue<(double Time, Vector3 Place)> path = new();
    private Vector3 lastPlace;

    /// <summary>How long a place is remembered.</summary>
    public float Seconds { get; set; } = 0.5f;

    /// <summary>Width in world units, from the oldest place to the object.</summary>
    public Curve Width { get => ribbon.Width; set => ribbon.Width = value; }
    public Gradient Colors { get => ribbon.Colors; set => ribbon.Colors = value; }

    /// <summary>Multiplied with <see cref="Colors"/>.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Off: the trail grows no longer.</summary>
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
        // Leaves out the newest place if the object is very close to it, because the round end would fold.
        var here = Transform.Position;
        var left = Emitting && Vector3.Distance(lastPlace, here) < StepLength / 2 ? path.Count - 1 : path.Count;
        foreach (var (_, place) in path)
            if (left-- > 0) ribbon.Add(place);
        if (Emitting && path.Count > 0) ribbon.Add(here);
        ribbon.Draw(list, DrawOrder, Color, Material);
    }
}
