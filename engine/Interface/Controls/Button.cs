namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Control, IClickable
{
    public Listeners Clicked { get; } = new();

    /// <summary>Raised as soon as a pointer presses the button, for what can't wait until it is released.</summary>
    public Listeners Pressed { get; } = new();

    /// <summary>Handles clicks instead of <see cref="Clicked"/>, which it raises itself when it is done; null for none.</summary>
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
