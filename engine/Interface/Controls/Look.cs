using System.Numerics;

namespace Engine;

/// <summary>States that a control can show. Toggles also show whether they are off or on, independent of the other states.</summary>
public enum ControlState
{
    Normal,

    /// <summary>A pointer is over the control.</summary>
    Highlighted,
    Pressed,

    /// <summary>The control is selected for keyboard and controller.</summary>
    Selected,
    Disabled,

    Off,
    On,
}

/// <summary>Shows the state of a control in one way, such as by a colour, a sprite or an animation.</summary>
public abstract class Look
{
    /// <summary>The state that the look currently shows.</summary>
    protected ControlState State { get; private set; }

    /// <summary>True if a pointer is over the control, or if it is selected or pressed.</summary>
    protected bool IsHighlighted => State is ControlState.Highlighted or ControlState.Selected or ControlState.Pressed;

    internal void Show(ControlState state, bool atOnce)
    {
        State = state;
        Show(atOnce);
    }

    protected abstract void Show(bool atOnce);
}

/// <summary>All looks of a control. A look that is added shows the current state at once.</summary>
public sealed class LookList
{
    private readonly Func<ControlState> state;
    private readonly List<Look> all = [];

    internal LookList(Func<ControlState> state) => this.state = state;

    public void Add(Look look)
    {
        all.Add(look);
        look.Show(state(), atOnce: true);
    }

    internal void Show(bool atOnce)
    {
        var now = state();
        foreach (var look in all) look.Show(now, atOnce);
    }
}

/// <summary>
/// A look with a value for each state. A state without a value uses that of <see cref="ControlState.Normal"/>.
/// For toggles, On without a value uses that of Off.
/// </summary>
public abstract class Look<T> : Look
{
    private readonly (bool Given, T? Value)[] values = new (bool, T?)[(int)ControlState.On + 1];

    public T? this[ControlState state]
    {
        get => values[(int)state] is { Given: true } own ? own.Value : values[(int)FallbackOf(state)].Value;
        set
        {
            values[(int)state] = (true, value);
            if (state == State || state == FallbackOf(State)) Show(atOnce: true);
        }
    }

    /// <summary>The value for the state that the look currently shows.</summary>
    protected T? Value => this[State];

    private static ControlState FallbackOf(ControlState state) => state >= ControlState.Off ? ControlState.Off : ControlState.Normal;
}

/// <summary>Tints a graphic with a colour for each state of a control.</summary>
public sealed class ColorLook(Graphic target) : Look<Color>
{
    /// <summary>Real seconds for the transition between two colours.</summary>
    private const float FadeSeconds = 0.1f;

    private ValueTween? fading;

    protected override void Show(bool atOnce)
    {
        fading?.Cancel();
        var (from, to) = (target.StateTint, Value);
        if (from == to || target.Destroyed) return;
        if (atOnce || !target.ActiveAndEnabled)
        {
            target.StateTint = to;
            return;
        }
        fading = target.World.Tweens.Value(target, 0, 1, FadeSeconds, share => target.StateTint = Color.Lerp(from, to, share)).OnRealTime();
    }
}

/// <summary>Shows a sprite in an image for each state of a control.</summary>
public sealed class SpriteLook(Image target) : Look<Sprite>
{
    protected override void Show(bool atOnce) => target.Sprite = Value;
}

/// <summary>
/// Shifts an element by an offset for each state of a control, such as the text of a pressed button. Nothing else may move the element.
/// </summary>
public sealed class OffsetLook(RectTransform target) : Look<Vector2>
{
    private readonly Vector2 restPosition = target.AnchoredPosition;

    protected override void Show(bool atOnce) => target.AnchoredPosition = restPosition + Value;
}

/// <summary>Shows or hides an object, depending on the state of a control.</summary>
public sealed class VisibilityLook(SceneObject target) : Look<bool>
{
    protected override void Show(bool atOnce) => target.SetActive(Value);
}

/// <summary>Triggers an animation when the state of a control changes.</summary>
/// <param name="trigger">Receives the name of the trigger, as <see cref="Animator.SetTrigger"/> does.</param>
public sealed class TriggerLook(Action<string> trigger) : Look<string>
{
    protected override void Show(bool atOnce)
    {
        if (Value is { Length: > 0 } name) trigger(name);
    }
}
