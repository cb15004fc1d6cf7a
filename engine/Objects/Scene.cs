/*
 * Keeps the ordered list of a scene's parentless objects, which SceneObject and Transform update
 * on creation and reparenting.
 */
namespace Engine;

/// <summary>A named set of objects that are loaded and destroyed together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> roots = [];

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => roots;

    internal int IndexOf(SceneObject thing) => roots.IndexOf(thing);
    internal void Add(SceneObject thing) => roots.Add(thing);
    internal void Remove(SceneObject thing) => roots.Remove(thing);

    internal void Reorder(SceneObject thing, int index)
    {
        // Removed first, so the index counts only the other roots: among three, int.MaxValue is
        // clamped to 2, the end.
        roots.Remove(thing);
        roots.Insert(Math.Clamp(index, 0, roots.Count), thing);
    }

    public override string ToString() => Name;
}
