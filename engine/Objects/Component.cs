using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// A behaviour of a scene object. The engine calls, in this order:
/// <list type="number">
/// <item><see cref="OnWake"/>: once, when the object is first active; all of a scene or template wake before any is enabled</item>
/// <item><see cref="OnEnable"/>: whenever it becomes active and enabled</item>
/// <item><see cref="OnStart"/>: once, before its first physics step or frame, when every object of the scene has woken</item>
/// <item><see cref="OnPhysicsStep"/>: before each physics step</item>
/// <item><see cref="OnContactBegin"/>, <see cref="OnTriggerBegin"/> and similar: after the bodies have moved in that step</item>
/// <item><see cref="OnFrame"/>, then <see cref="OnLateFrame"/>: once a frame</item>
/// <item><see cref="OnDisable"/>: whenever it stops being active and enabled, also before it is destroyed</item>
/// <item><see cref="OnDestroy"/>: once, at the end of the frame in which it was destroyed, if it ever woke</item>
/// </list>
/// An exception in any of them is logged with the object's path, and the game goes on.
/// </summary>
public abstract partial class Component : EngineObject
{
    private bool enabled = true;
    private int runningEnable; // EnableCount while OnEnable runs, else 0; listeners added then are removed when the component is disabled
    private Action? removeOnDisable, removeOnDestroy; // remove the listeners that the component has added

    /// <summary>The object that carries this component. Set before any callback, and before the setup of AddComponent.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;
    public World World => Object.World;

    /// <summary>The time of the world. In a physics step, it gives the time of the step instead of the frame.</summary>
    public Clock Clock => Object.World.Clock;

    internal bool Woken { get; private set; }
    internal bool Started { get; private set; }

    /// <summary>True between OnEnable and OnDisable.</summary>
    internal bool IsLive { get; private set; }

    /// <summary>
    /// How often this component was enabled. Lists store this number with the component, to detect that it was disabled since.
    /// </summary>
    internal int EnableCount { get; private set; }

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Object is not null) World.UpdateActivation(this);
        }
    }

    /// <summary>True if the component's object and all its parents are active.</summary>
    internal bool ActiveInHierarchy => !Destroyed && Object.ActiveInHierarchy;

    public bool ActiveAndEnabled => enabled && ActiveInHierarchy;

    protected virtual void OnWake() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnPhysicsStep() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    protected virtual void OnApplicationPause(bool paused) { }
    protected virtual void OnApplicationFocus(bool focused) { }
    protected virtual void OnApplicationQuit() { }

    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();
    public T? GetComponentInParent<T>() where T : class => Object.GetComponentInParent<T>();
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => Object.GetComponentInChildren<T>(includeInactive);
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class =>
        Object.GetComponentsInChildren<T>(includeInactive);

    /// <summary>
    /// Runs <paramref name="body"/> as a coroutine: up to its first wait at once, then on after each wait. It stops when the object becomes
    /// inactive.
    /// </summary>
    public Routine StartRoutine(IEnumerator<Wait> body) => World.Routines.Start(body, this);

    /// <summary>Starts a routine and stores it in <paramref name="slot"/>. Stops the routine that was stored there before.</summary>
    public Routine RestartRoutine([NotNull] ref Routine? slot, IEnumerator<Wait> body)
    {
        slot?.Stop();
        return slot = StartRoutine(body);
    }

    /// <summary>
    /// Starts a routine and stores it in <paramref name="slot"/>. Does nothing if the routine stored there is still running.
    /// </summary>
    public void StartUnlessRunning(ref Routine? slot, IEnumerator<Wait> body)
    {
        if (slot is null or { Done: true }) slot = StartRoutine(body);
    }

    public void StopRoutines() => World.Routines.StopAllOf(this);

    /// <summary>
    /// Adds a listener. If added in OnEnable, it is removed when this component is disabled; otherwise when the component is destroyed.
    /// </summary>
    protected internal void Subscribe<TAction>(ListenerList<TAction>? listeners, TAction action) where TAction : Delegate
    {
        var whileEnabled = runningEnable > 0;
        // If OnEnable has already disabled the component, the listener isn't added.
        if (listeners is null || Destroyed || whileEnabled && !CallbackList.IsLive((this, runningEnable))) return;
        var remove = listeners.Add(action, this);
        if (whileEnabled) removeOnDisable += remove;
        else removeOnDestroy += remove;
    }

    /// <summary>Adds a listener that does not need the event's arguments.</summary>
    protected void Subscribe(IListenerList? listeners, Action action) => listeners?.Subscribe(this, action);

    /// <summary>Destroys only this component. Its object stays.</summary>
    public void Destroy(float afterSeconds = 0) => World.Destroy(this, afterSeconds);

    internal void Wake()
    {
        if (Woken || Destroyed) return;
        Woken = true;
        CallSafely(static c => c.OnWake());
    }

    /// <returns>The new value of <see cref="EnableCount"/>.</returns>
    internal int Enable()
    {
        IsLive = true;
        var (life, outer) = (++EnableCount, runningEnable);
        runningEnable = life;
        CallSafely(static c => c.OnEnable());
        runningEnable = outer;
        return life;
    }

    internal void Disable()
    {
        if (!IsLive) return;
        IsLive = false;
        RemoveListeners(ref removeOnDisable);
        CallSafely(static c => c.OnDisable());
    }

    internal void Start()
    {
        if (Started) return;
        Started = true;
        CallSafely(static c => c.OnStart());
    }

    internal void End()
    {
        Disable();
        RemoveListeners(ref removeOnDestroy);
        if (Woken) CallSafely(static c => c.OnDestroy());
    }

    private static void RemoveListeners(ref Action? remove)
    {
        remove?.Invoke();
        remove = null;
    }

    internal void PhysicsStep() => CallSafely(static c => c.OnPhysicsStep());
    internal void Frame() => CallSafely(static c => c.OnFrame());
    internal void LateFrame() => CallSafely(static c => c.OnLateFrame());
    internal void ApplicationPause(bool paused) => CallSafely(c => c.OnApplicationPause(paused));
    internal void ApplicationFocus(bool focused) => CallSafely(c => c.OnApplicationFocus(focused));
    internal void ApplicationQuit() => CallSafely(static c => c.OnApplicationQuit());

    /// <summary>Runs a callback. Logs an exception with the object's path.</summary>
    internal void CallSafely(Action<Component> callback)
    {
        try { callback(this); }
        catch (Exception fault) { World.LogException(fault, this); }
    }

    public override string ToString() => $"{Object?.Path ?? "?"} [{GetType().Name}]";
}
