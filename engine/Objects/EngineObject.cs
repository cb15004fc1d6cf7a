using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// The base of scene objects and components, which can be destroyed while others still hold them. From the call of Destroy on,
/// a comparison with "==" treats them as null everywhere, also in static fields.
/// "?.", "??" and "is null" do not: write <c>thing.OrNull()?.Move()</c>.
/// </summary>
public abstract class EngineObject
{
    public bool Destroyed { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null || a.Destroyed) && (b is null || b.Destroyed);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

public static class EngineObjectExtensions
{
    /// <summary>The object itself, or a true null when it has been destroyed.</summary>
    public static T? OrNull<T>(this T? thing) where T : EngineObject => thing is null || thing.Destroyed ? null : thing;

    /// <summary>The transform, or null if its object has been destroyed.</summary>
    public static Transform? OrNull(this Transform? transform) => transform is null || transform.Object.Destroyed ? null : transform;
}
