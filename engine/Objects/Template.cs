using System.Numerics;

namespace Engine;

/// <summary>
/// Creates copies of an object by calling a builder method. A copy has the template's name plus "(Clone)". Its components wake when it is
/// complete.
/// </summary>
public sealed class Template(string name, Action<SceneObject> build)
{
    public string Name { get; } = name;

    public SceneObject Spawn(Transform? parent = null) => Spawn(parent, null);

    /// <summary>Creates a copy at a position in the world.</summary>
    public SceneObject Spawn(Vector3 position, Transform? parent = null) => Spawn(parent, position);

    /// <summary>Creates a copy, and returns its first component of the given type.</summary>
    public T Spawn<T>(Transform? parent = null) where T : class => Spawn(parent).GetComponentInChildren<T>(includeInactive: true)
        ?? throw new InvalidOperationException($"The template {Name} has no {typeof(T).Name}.");

    private SceneObject Spawn(Transform? parent, Vector3? position)
    {
        var world = parent?.Object.World ?? World.Current;
        using (world.DelayWaking())
        {
            var copy = new SceneObject(Name + "(Clone)", parent);
            build(copy);
            if (position is { } place) copy.Transform.Position = place;
            return copy;
        }
    }

    public override string ToString() => Name;
}
