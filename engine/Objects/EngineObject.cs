using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// The base class of scene objects and components. Destroyed ones equal null when compared with "==".
/// "?.", "??" and "is null" don't detect destroyed objects: write <c>thing.OrNull()?.Move()</c>.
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
    /// <summary>Returns the object, or null if it has been destroyed.</summary>
    public static T? OrNull<T>(this T? thing) where T : EngineObject => thing is null || thing.Destroyed ? null : thing;

    /// <summary>Returns the transform, or null if its object has been destroyed.</summary>
    public static Transform? OrNull(this Transform? transform) => transform is null || transform.Object.Destroyed ? null : transform;
}
