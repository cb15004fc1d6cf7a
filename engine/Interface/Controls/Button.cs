namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Control, IClickable
{
    public Listeners Clicked { get; } = new();

    /// <summary>Told as soon as a pointer comes down, for what can't wait until it is let go.</summary>
    public Listeners Pressed { get; } = new();

    /// <summary>Answers a click first, and tells <see cref="Clicked"/> of it itself when it has done so; null where nobody does.</summary>
    public Action? Answer { get; set; }

    public override void OnPointerDown(Pointer pointer)
    {
        base.OnPointerDown(pointer);
        if (IsUsable) Pressed.Invoke();
    }

    public void OnPointerClick(Pointer pointer)
    {
        if (!IsUsable) return;
        if (Answer is { } answer) answer();
        else Clicked.Invoke();
    }
}
