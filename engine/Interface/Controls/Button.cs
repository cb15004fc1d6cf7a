namespace Engine;

/// <summary>A control that raises an event when it is clicked.</summary>
public sealed class Button : Control, IClickable
{
    public Listeners Clicked { get; } = new();

    /// <summary>Raised as soon as a pointer presses the button, without waiting for its release.</summary>
    public Listeners Pressed { get; } = new();

    /// <summary>
    /// Called for each click instead of raising <see cref="Clicked"/>; null to raise that event at once. The handler can raise the event
    /// later, for example after an animation.
    /// </summary>
    public Action? ClickHandler { get; set; }

    public override void OnPointerDown(Pointer pointer)
    {
        base.OnPointerDown(pointer);
        if (IsUsable) Pressed.Invoke();
    }

    public void OnPointerClick(Pointer pointer)
    {
        if (!IsUsable) return;
        if (ClickHandler is { } answer) answer();
        else Clicked.Invoke();
    }
}
