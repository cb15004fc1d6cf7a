namespace FumbleStar;

/// <summary>Invokes a callback when the pointer or the keyboard focus reaches a control, and when the control is pressed.</summary>
internal sealed class HighlightCallback(Action onReached) : Look
{
    protected override void Show(bool atOnce)
    {
        if (IsHighlighted) onReached();
    }
}

/// <summary>Invokes a callback when the pointer or the keyboard focus reaches a control, and when it leaves.</summary>
internal sealed class HighlightChangeCallback(Action<bool> onChanged) : Look
{
    private bool wasReached;

    protected override void Show(bool atOnce)
    {
        if (IsHighlighted != wasReached) onChanged(wasReached = IsHighlighted);
    }
}

/// <summary>Invokes a callback when the keyboard focus reaches a control. A pointer that passes over it has no effect.</summary>
internal sealed class FocusCallback(Action onFocused) : Look
{
    protected override void Show(bool atOnce)
    {
        if (State == ControlState.Selected && !atOnce) onFocused();
    }
}
