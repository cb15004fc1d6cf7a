using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>An object in a scene: a name, a transform, and components that define its look and behaviour.</summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> components = [];

    /// <summary>
    /// Creates an object under a parent. Without a parent, it is at the root of the scene that is being built, or else of the active scene.
    /// </summary>
    public SceneObject(string name, Transform? parent = null) : this(name, parent, parent?.CreateForChild() ?? new Transform()) { }

    /// <summary>Creates an object with a transform of a special kind, such as an interface rectangle.</summary>
    public SceneObject(string name, Transform? parent, Transform transform)
    {
        Name = name;
        Transform = transform;
        transform.Object = this;
        World = parent?.Object.World ?? World.Current;
        Scene = parent?.Object.Scene ?? World.Scenes.Target;
        Scene.Add(this);
        ActiveInHierarchy = true;
        if (parent is not null) transform.SetParent(parent, keepPlace: false);
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public int Layer { get; set; }
    public World World { get; }
    public Scene Scene { get; private set; }
    public Transform Transform { get; }

    /// <summary>The value last passed to <see cref="SetActive"/>. Even if it is true, the object is inactive while a parent is.</summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>True if the object and all its parents are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>The components, for loops that allocate no memory. Valid until a component is added or removed.</summary>
    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(components);

    /// <summary>The callbacks that at least one component of this object overrides. Those of destroyed components stay included.</summary>
    internal CallbackKinds Callbacks { get; private set; }

    /// <summary>Names from the root down, joined by "/".</summary>
    public string Path => Transform.Parent is { } parent ? $"{parent.Object.Path}/{Name}" : Name;

    public void SetActive(bool active)
    {
        if (ActiveSelf == active || Destroyed) return;
        ActiveSelf = active;
        UpdateActive();
        Transform.Parent?.ChildrenChanged();
    }

    /// <summary>Adds a component. <paramref name="setup"/> runs before the component's OnWake.</summary>
    public T AddComponent<T>(Action<T>? setup = null) where T : Component, new()
    {
        var component = new T { Object = this };
        components.Add(component);
        Callbacks |= CallbackFinder.FindCallbacks(typeof(T));
        setup?.Invoke(component);
        World.UpdateActivation(component);
        return component;
    }

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public T? GetComponent<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found && !component.Destroyed) return found;
        return null;
    }

    public T? GetComponentInParent<T>() where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.Object.GetComponent<T>() is { } found) return found;
        return null;
    }

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return null;
        if (GetComponent<T>() is { } own) return own;
        foreach (var child in Transform.Children)
            if (child.Object.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Returns the components of this object and all objects below it, parents first.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    internal void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        if (Destroyed || !includeInactive && !ActiveInHierarchy) return;
        foreach (var component in components)
            if (component is T wanted && !component.Destroyed) found.Add(wanted);
        foreach (var child in Transform.Children) child.Object.Collect(found, includeInactive);
    }

    /// <summary>Finds an object by its path below this one, such as "Card/Layout/Image". It may be inactive.</summary>
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        foreach (var child in Transform.Children)
        {
            if (!name.SequenceEqual(child.Object.Name)) continue;
            if (slash < 0) return child.Object;
            if (child.Object.Find(path[(slash + 1)..]) is { } found) return found;
        }
        return null;
    }

    /// <summary>Moves this root object out of its scene, so that it isn't destroyed with the scene.</summary>
    public void KeepAcrossScenes() => MoveToScene(World.Scenes.Persistent);

    /// <summary>
    /// Destroys this object and all below it, after a delay if one is given. OnDisable and OnDestroy are called at the end of that frame.
    /// </summary>
    public void Destroy(float afterSeconds = 0) => World.Destroy(this, afterSeconds);

    public void DestroyChildren()
    {
        foreach (var child in Transform.Children) child.Object.Destroy();
    }

    internal void LeaveParent()
    {
        if (Transform.Parent is null) Scene.Remove(this);
        else Transform.Detach();
    }

    internal void MoveToScene(Scene scene)
    {
        if (Scene == scene) return;
        if (Transform.Parent is null)
        {
            Scene.Remove(this);
            scene.Add(this);
        }
        SetScene(scene);
    }

    private void SetScene(Scene scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children) child.Object.SetScene(scene);
    }

    internal void ParentChanged()
    {
        World.Physics.TreeChanged();
        UpdateActive();
    }

    private bool ShouldBeActive => ActiveSelf && (Transform.Parent?.Object.ActiveInHierarchy ?? true);

    /// <summary>Activates or deactivates this object and those below it, depending on <see cref="ActiveSelf"/> and the parent.</summary>
    private void UpdateActive()
    {
        if (ActiveInHierarchy && !ShouldBeActive) World.Interface.EndPointersOn(this);
        var active = ShouldBeActive;
        if (active == ActiveInHierarchy) return;
        using var affected = World.RentObjectList();
        SetActiveBelow(active, affected.List);
        World.UpdateActivation(affected.List);
    }

    private void SetActiveBelow(bool active, List<SceneObject> affected)
    {
        ActiveInHierarchy = active;
        affected.Add(this);
        foreach (var child in Transform.Children)
        {
            var childActive = active && child.Object.ActiveSelf;
            if (childActive != child.Object.ActiveInHierarchy) child.Object.SetActiveBelow(childActive, affected);
        }
    }

    /// <summary>Marks this object and all below it as destroyed. Components that are added later never wake.</summary>
    internal void MarkDestroyed()
    {
        if (Destroyed) return;
        Destroyed = true;
        ActiveInHierarchy = false;
        foreach (var component in components) component.Destroyed = true;
        foreach (var child in Transform.Children) child.Object.MarkDestroyed();
    }

    /// <summary>Calls OnDisable and OnDestroy of all components, parents first.</summary>
    internal void End()
    {
        for (var i = 0; i < components.Count; i++) components[i].End();
        foreach (var child in Transform.Children) child.Object.End();
    }

    internal void RemoveComponent(Component component) => components.Remove(component);

    public override string ToString() => Path;
}

public static class SceneObjectPlacing
{
    /// <summary>Sets the position in the world, and returns the object for chained calls.</summary>
    public static SceneObject At(this SceneObject thing, float x, float y, float z = 0)
    {
        thing.Transform.Position = new Vector3(x, y, z);
        return thing;
    }
}
