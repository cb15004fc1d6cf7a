/*
 * Searches the object trees depth-first, parents before children, starting at the roots of each
 * scene. Searches for a single result stop at the first match, so earlier scenes and roots take
 * precedence. Names and tags are matched by the recursion here, while component searches rely on
 * SceneObject. Nothing is cached, so each call walks the trees again.
 */
namespace Engine;

/// <remarks>Finds objects and components. Inactive ones are found only with <c>includeInactive</c>, destroyed ones never.</remarks>
public sealed partial class World
{
    /// <summary>Returns the first active object with a name, or at a path such as "Card/Image", in any scene.</summary>
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        // "Card/Image" gives the name "Card" and the rest "Image"; without a slash, the rest is
        // null.
        var name = slash < 0 ? path : path[..slash];
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (root.ActiveInHierarchy && FindIn(root, name, slash < 0 ? null : path[(slash + 1)..]) is { } found) return found;
        return null;
    }

    private static SceneObject? FindIn(SceneObject thing, string name, string? rest)
    {
        // An inactive object ends its whole branch, as nothing below it can be active.
        if (thing.Destroyed || !thing.ActiveInHierarchy) return null;
        if (thing.Name == name)
        {
            if (rest is null) return thing;
            // Find also returns inactive objects, hence the check. Without a match, the search
            // goes on below, where another object may have the same name.
            if (thing.Find(rest) is { ActiveInHierarchy: true } below) return below;
        }
        foreach (var child in thing.Transform.Children)
            if (FindIn(child.Object, name, rest) is { } found) return found;
        return null;
    }

    public SceneObject? FindWithTag(string tag)
    {
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (FindTag(root, tag) is { } found) return found;
        return null;
    }

    private static SceneObject? FindTag(SceneObject thing, string tag)
    {
        if (thing.Destroyed || !thing.ActiveInHierarchy) return null;
        if (thing.Tag == tag) return thing;
        foreach (var child in thing.Transform.Children)
            if (FindTag(child.Object, tag) is { } found) return found;
        return null;
    }

    public T? FindComponent<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (!root.Destroyed && root.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public List<T> FindComponents<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        // Collect appends to the one list, so results keep the order of scenes and roots.
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots) root.Collect(found, includeInactive);
        return found;
    }

    /// <summary>
    /// Persistent isn't in Loaded, so it is added here, as the last one searched.
    /// </summary>
    private IEnumerable<Scene> AllScenes => Scenes.Loaded.Append(Scenes.Persistent);
}
