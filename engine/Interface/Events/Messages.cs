namespace Engine;

/// <summary>Finds the components that want to be told of something, and tells them. One that fails is reported and stops no other.</summary>
internal static class Messages
{
    /// <summary>The object, or the nearest above it, that can be told so.</summary>
    public static SceneObject? NearestWith<T>(SceneObject? from) where T : class
    {
        for (var at = from.OrNull()?.Transform; at is not null; at = at.Parent)
            foreach (var component in at.Object.ComponentSpan)
                if (component is T && component.ActiveAndEnabled) return at.Object;
        return null;
    }

    /// <summary>The nearest object upwards that wants what a pointer does; when all of them decline, the nearest after all.</summary>
    public static SceneObject? Taker<T>(SceneObject? from, Pointer pointer, Func<T, Pointer, bool> wants) where T : class
    {
        var nearest = NearestWith<T>(from);
        for (var at = nearest; at is not null; at = NearestWith<T>(at.Transform.Parent?.Object))
        {
            try
            {
                if (wants(at.GetComponent<T>()!, pointer)) return at;
            }
            catch (Exception fault) { World.Report(fault, null, at.Path); }
        }
        return nearest;
    }

    public static void Send<T, TWhat>(SceneObject? to, TWhat what, Action<T, TWhat> call) where T : class
    {
        if (to.OrNull() is null) return;
        for (var i = 0; i < to!.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T target || !component.ActiveAndEnabled) continue;
            try { call(target, what); }
            catch (Exception fault) { World.Report(fault, component); }
        }
    }
}
