namespace Engine;

/// <summary>
/// How the friction or bounciness of two touching surfaces is combined. If their settings differ, the later one in this list is used.
/// </summary>
public enum MaterialCombine { Average, Minimum, Multiply, Maximum }

/// <summary>Friction and bounciness of a surface. To change them, assign a new material to the collider.</summary>
public sealed record PhysicsMaterial
{
    public static readonly PhysicsMaterial Default = new();

    /// <summary>Friction of the surface: 0 for ice, 1 for a surface on which hardly anything slides.</summary>
    public float Friction { get; init; } = 0.6f;

    /// <summary>Share of the speed that is left after a bounce off the surface, from 0 to 1.</summary>
    public float Bounciness { get; init; }

    public MaterialCombine FrictionCombine { get; init; }
    public MaterialCombine BounceCombine { get; init; }

    internal static float SharedFriction(PhysicsMaterial a, PhysicsMaterial b) =>
        Combine(a.Friction, b.Friction, a.FrictionCombine, b.FrictionCombine);

    internal static float SharedBounciness(PhysicsMaterial a, PhysicsMaterial b) =>
        Combine(a.Bounciness, b.Bounciness, a.BounceCombine, b.BounceCombine);

    private static float Combine(float a, float b, MaterialCombine wayOfA, MaterialCombine wayOfB) =>
        (wayOfA > wayOfB ? wayOfA : wayOfB) switch
        {
            MaterialCombine.Minimum => Math.Min(a, b),
            MaterialCombine.Multiply => a * b,
            MaterialCombine.Maximum => Math.Max(a, b),
            _ => (a + b) / 2,
        };
}
