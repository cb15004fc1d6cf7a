namespace Engine;

/// <summary>
/// Finds the components that handle an event, and calls them. If one throws an exception, it is logged, and the others are still called.
/// </summary>
internal static class EventDispatcher
{
    /// <summary>Returns the nearest object, from this one upwards, that has an enabled component of a type.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var at = from.OrNull()?.Transform; at is not null; at = at.Parent)
            foreach (var component in at.Object.ComponentSpan)
                if (component is T && component.ActiveAndEnabled) return at.Object;
        return null;
    }

    /// <summary>
    /// Returns the nearest object, from this one upwards, whose component accepts the pointer's event. If all decline, returns the nearest
    /// object that has such a component.
    /// </summary>
    public static SceneObject? FindAccepting<T>(SceneObject? from, Pointer pointer, Func<T, Pointer, bool> accepts) where T : class
    {
        var nearest = FindHandler<T>(from);
        for (var at = nearest; at is not null; at = FindHandler<T>(at.Transform.Parent?.Object))
        {
            try
            {
                if (accepts(at.GetComponent<T>()!, pointer)) return at;
            }
            catch (Exception fault) { World.LogException(fault, null, at.Path); }
        }
        return nearest;
    }

    public static void Send<T, TArgument>(SceneObject? to, TArgument argument, Action<T, TArgument> call) where T : class
    {
        if (to.OrNull() is null) return;
        for (var i = 0; i < to!.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T target || !component.ActiveAndEnabled) continue;
            try { call(target, argument); }
            catch (Exception fault) { World.LogException(fault, component); }
        }
    }
}
