namespace Engine;

/// <summary>The kind of time by which an animator advances.</summary>
public enum AnimationTime
{
    Game,

    /// <summary>Continues while the game is paused, for menus.</summary>
    Real,

    /// <summary>
    /// Advances in physics steps, so that clip events don't depend on the frame rate. Frames between two steps show an interpolated pose.
    /// </summary>
    PhysicsStep,
}

/// <summary>The name of an animator's state, and the number of passes through its clip: 0.5 is the middle of the first pass.</summary>
public readonly record struct AnimatorState(string Name, float NormalisedTime);

/// <summary>
/// Plays a <see cref="StateMachine"/> on its object and all below it. The game sets triggers and parameters. They take effect in the next
/// animation step, which comes before OnLateFrame.
/// <para>
/// An event of a clip calls the methods of that name, without parameters, on the components of this object. Events come in order and once
/// each, even in a long frame, and after the pose has been applied. A clip that fades out fires no events.
/// </para>
/// <para>
/// While the component is disabled, it keeps its state and changes nothing, so that physics can move the bones. If a state starts right
/// after the component is enabled again, the pose left by physics blends into that state. After the object was inactive, the animator
/// starts again from its first state, unless <see cref="KeepsState"/> is true.
/// </para>
/// </summary>
public sealed class Animator : Component
{
    private enum QueuedEventKind { ClipEvent, StateEntered, StateEnded }

    private readonly Dictionary<string, AnimationClip> overrides = [];
    private readonly List<string> triggers = [];
    private readonly Queue<(QueuedEventKind Kind, string Name)> queuedEvents = [];
    private readonly MethodsByName receivers = new();
    private StateMachine? machine;
    private float[] parameters = [];
    private LayerPlayer[] layers = [];
    private Pose pose = null!;
    private long startFrame;

    /// <summary>The state machine to play; null to play nothing. A state machine starts as soon as it is set.</summary>
    public StateMachine? Machine
    {
        get => machine;
        set
        {
            machine = value;
            parameters = value is null ? [] : [.. value.Parameters.Values];
            layers = [];
            if (IsLive) Begin();
        }
    }

    public AnimationTime Time { get; set; }
    public float Speed { get; set; } = 1;

    /// <summary>True to continue the current state after the object was inactive. False to start again from the first state.</summary>
    public bool KeepsState { get; set; }

    /// <summary>
    /// The current state of the bottom layer; during a blend, the state that fades in. The name is empty if no state is playing.
    /// </summary>
    public AnimatorState CurrentState => Body is { Current: var current } ? new(current.State.Name, current.NormalisedTime) : new("", 0);

    /// <summary>Raised with the name of a state when it starts.</summary>
    public readonly Listeners<string> StateEntered = new();

    /// <summary>Raised with the name of a state when its clip has ended, or a loop has finished its first pass.</summary>
    public readonly Listeners<string> StateEnded = new();

    internal Bindings Bindings { get; private set; } = null!;

    /// <summary>The bottom layer, which moves the whole body.</summary>
    private StatePlayer? Body => layers.Length > 0 ? (StatePlayer)layers[0] : null;

    /// <summary>Fires a trigger in the next animation step. Does nothing while the object is inactive.</summary>
    public void SetTrigger(string name)
    {
        if (machine is null || !Object.ActiveInHierarchy) return;
        if (machine.Triggers.Contains(name)) triggers.Add(name);
        else machine.ReportMissing("trigger", name);
    }

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);
    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetFloat(string name, float value)
    {
        if (machine is null) return;
        if (machine.Parameters.IndexOf(name) is >= 0 and var place) parameters[place] = value;
        else machine.ReportMissing("parameter", name);
    }

    /// <summary>True if the parameter isn't 0, or if a trigger of that name is pending. False for an unknown name.</summary>
    public bool GetBool(string name) => GetFloat(name) != 0 || triggers.Contains(name);

    public float GetFloat(string name) => machine?.Parameters.IndexOf(name) is >= 0 and var place ? parameters[place] : 0;
    internal float Parameter(int place) => parameters[place];

    /// <summary>Replaces the clip of a state when the state starts the next time. Null restores the original clip.</summary>
    public void OverrideClip(string state, AnimationClip? clip)
    {
        if (clip is null) overrides.Remove(state);
        else overrides[state] = clip;
    }

    internal AnimationClip? OverrideOf(string state) => overrides.GetValueOrDefault(state);

    /// <summary>Switches to a state at once, without a blend.</summary>
    /// <param name="normalisedTime">Start position in the clip: 0 for its beginning, 1 for its end.</param>
    public void Play(string state, float normalisedTime = 0)
    {
        if (!IsLive || Body is not { } body) return;
        queuedEvents.Clear();
        body.Jump(state, normalisedTime);
        startFrame = Clock.FrameCount;
        ApplyPose();
    }

    protected override void OnEnable()
    {
        World.Add(this);
        if (Body is { } body) body.CapturePose();
        else Begin();
    }

    protected override void OnDisable()
    {
        queuedEvents.Clear();
        if (Object.ActiveInHierarchy) return;
        triggers.Clear();
        if (!KeepsState) layers = [];
    }

    private void Begin()
    {
        queuedEvents.Clear();
        if (machine is null) return;
        Bindings ??= new Bindings(Object);
        pose ??= new Pose(Bindings);
        layers = [.. machine.Layers.Select(layer => LayerPlayer.For(layer, this))];
        startFrame = Clock.FrameCount;
        ApplyPose();
    }

    internal void PhysicsStepAnimation()
    {
        if (Time == AnimationTime.PhysicsStep) Advance(Clock.PhysicsStep);
    }

    internal void FrameAnimation()
    {
        // Physics bodies are drawn between the poses of the last two steps, so the bones of figures must be interpolated, too.
        if (Time == AnimationTime.PhysicsStep)
        {
            if (Body is { HasCapturedPose: false }) ApplyPose(behind: (1 - Clock.StepShare) * Clock.PhysicsStep);
        }
        else if (startFrame == Clock.FrameCount) Advance(0); // in its first frame, an animator shows the start of its clip
        else Advance(Time == AnimationTime.Real ? Clock.RealDelta : Clock.Delta);
    }

    private void Advance(float seconds)
    {
        foreach (var layer in layers) layer.Advance(seconds * Speed);
        foreach (var trigger in triggers)
            foreach (var layer in layers) layer.Fire(trigger);
        triggers.Clear();
        foreach (var layer in layers) layer.ApplyConditions();
        ApplyPose();
        SendNotices();
    }

    private void ApplyPose(float behind = 0)
    {
        if (layers.Length == 0) return;
        pose.Clear();
        foreach (var layer in layers) layer.BlendInto(pose, behind * Speed);
        pose.Apply();
    }

    internal void QueueClipEvent(string name) => queuedEvents.Enqueue((QueuedEventKind.ClipEvent, name));

    internal void DropClipEvents()
    {
        for (var waiting = queuedEvents.Count; waiting > 0; waiting--)
        {
            var queuedEvent = queuedEvents.Dequeue();
            if (queuedEvent.Kind != QueuedEventKind.ClipEvent) queuedEvents.Enqueue(queuedEvent);
        }
    }

    internal void QueueStateEntered(string name) => queuedEvents.Enqueue((QueuedEventKind.StateEntered, name));
    internal void QueueStateEnded(string name) => queuedEvents.Enqueue((QueuedEventKind.StateEnded, name));

    private void SendNotices()
    {
        // Handles only the events that are queued now. Events that listeners add wait for the next animation step.
        for (var due = queuedEvents.Count; due > 0 && queuedEvents.TryDequeue(out var queuedEvent); due--)
        {
            try
            {
                if (queuedEvent.Kind == QueuedEventKind.ClipEvent) receivers.Call(Object, queuedEvent.Name);
                else (queuedEvent.Kind == QueuedEventKind.StateEntered ? StateEntered : StateEnded).Invoke(queuedEvent.Name);
            }
            catch (Exception fault) { World.LogException(fault, this); }
        }
    }
}
