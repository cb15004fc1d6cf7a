namespace Engine;

/// <remarks>Wakes, enables, starts, disables and destroys components.</remarks>
public sealed partial class World
{
    private List<Component> starting = [];
    private List<Component> awaitingWake = [];
    private readonly List<EngineObject> destroyedObjects = [];
    private readonly List<(double Time, EngineObject Thing)> delayedDestructions = [];
    private readonly Stack<List<SceneObject>> objectLists = new();
    private int wakingDelays;

    /// <summary>
    /// Delays OnWake of new components until the caller disposes the result. So all objects of a scene or template are complete before any
    /// of them wakes.
    /// </summary>
    internal WakingDelay DelayWaking()
    {
        wakingDelays++;
        return new WakingDelay(this);
    }

    internal readonly struct WakingDelay(World world) : IDisposable
    {
        public void Dispose()
        {
            if (--world.wakingDelays > 0 || world.awaitingWake.Count == 0) return;
            var built = world.awaitingWake;
            world.awaitingWake = [];
            foreach (var component in built)
                if (component.ActiveInHierarchy) component.Wake();
            foreach (var component in built) world.UpdateActivation(component);
        }
    }

    /// <summary>Wakes, enables or disables a component, depending on whether it is enabled and its object is active.</summary>
    internal void UpdateActivation(Component component)
    {
        if (component.Destroyed) return;
        if (wakingDelays > 0)
        {
            awaitingWake.Add(component);
            return;
        }
        if (component.ActiveInHierarchy) component.Wake();
        if (component.ActiveAndEnabled && !component.IsLive)
        {
            var life = component.Enable();
            if (!IsStillEnabled(life, component)) return;
            AddIfDrawn(component);
            AddCallbacks(component);
        }
        else if (!component.ActiveAndEnabled && component.IsLive) component.Disable();
    }

    /// <summary>Updates all components of objects that were activated or deactivated together.</summary>
    internal void UpdateActivation(List<SceneObject> things)
    {
        if (things.Count > 0 && !things[0].ActiveInHierarchy)
        {
            Routines.StopOrphans();
            Tweens.CancelAllOf(things);
        }
        else if (wakingDelays == 0)
            foreach (var thing in things)
                for (var i = 0; i < thing.Components.Count && thing.ActiveInHierarchy; i++) thing.Components[i].Wake();
        foreach (var thing in things)
            for (var i = 0; i < thing.Components.Count; i++) UpdateActivation(thing.Components[i]);
    }

    /// <summary>
    /// True if the component hasn't been disabled since <see cref="Component.EnableCount"/> had the value <paramref name="life"/>.
    /// </summary>
    private static bool IsStillEnabled(int life, Component component) => CallbackList.IsLive((component, life));

    private void AddCallbacks(Component component)
    {
        if (!component.Started)
        {
            starting.Add(component);
            return;
        }
        var kinds = CallbackFinder.FindCallbacks(component.GetType());
        if ((kinds & CallbackKinds.PhysicsStep) != 0) physicsStepCallbacks.Add(component);
        if ((kinds & CallbackKinds.Frame) != 0) frameCallbacks.Add(component);
        if ((kinds & CallbackKinds.LateFrame) != 0) lateFrameCallbacks.Add(component);
    }

    private void CallOnStart()
    {
        while (starting.Count > 0)
        {
            var now = starting;
            starting = [];
            foreach (var component in now)
            {
                if (!component.IsLive || component.Started || component.Destroyed) continue;
                var life = component.EnableCount;
                component.Start();
                if (IsStillEnabled(life, component)) AddCallbacks(component);
            }
        }
    }

    internal PooledObjectList RentObjectList() => new(this);

    /// <summary>A list from a pool, so that activating objects allocates no memory. Dispose returns it to the pool.</summary>
    internal readonly struct PooledObjectList : IDisposable
    {
        private readonly World world;
        public readonly List<SceneObject> List;

        public PooledObjectList(World world)
        {
            this.world = world;
            List = world.objectLists.Count > 0 ? world.objectLists.Pop() : [];
        }

        public void Dispose()
        {
            List.Clear();
            world.objectLists.Push(List);
        }
    }

    // --- Destruction ---

    internal void Destroy(EngineObject thing, float afterSeconds)
    {
        if (thing.Destroyed) return;
        if (afterSeconds > 0)
        {
            delayedDestructions.Add((Clock.Time + afterSeconds, thing));
            return;
        }
        if (thing is SceneObject whole)
        {
            Interface.EndPointersOn(whole);
            if (whole.Destroyed) return;
            whole.MarkDestroyed();
            whole.LeaveParent();
        }
        else thing.Destroyed = true;
        destroyedObjects.Add(thing);
    }

    private void DestroyDelayed()
    {
        for (var i = 0; i < delayedDestructions.Count; i++)
        {
            if (delayedDestructions[i].Time > Clock.Time) continue;
            var thing = delayedDestructions[i].Thing;
            delayedDestructions.RemoveAt(i--);
            Destroy(thing, 0);
        }
    }

    /// <summary>Calls OnDisable and OnDestroy of everything that was destroyed, including objects that these callbacks destroy.</summary>
    internal void EndDestroyed()
    {
        if (destroyedObjects.Count == 0) return;
        Routines.StopOrphans();
        for (var i = 0; i < destroyedObjects.Count; i++)
        {
            if (destroyedObjects[i] is SceneObject whole) whole.End();
            else if (destroyedObjects[i] is Component component)
            {
                component.End();
                component.Object.RemoveComponent(component);
            }
        }
        destroyedObjects.Clear();
    }
}
