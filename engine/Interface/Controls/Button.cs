namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Control, IClickable
{
    public Listeners Clicked { get; } = new();

    /// <summary>Answers a click first, and tells <see cref="Clicked"/> of it itself when it has done so; null where nobody does.</summary>
    public Action? Answer { get; set; }

    public void OnPointerClick(Pointer pointer)
    {
        if (!IsUsable) return;
        if (Answer is { } answer) answer();
        else Clicked.Invoke();
    }
}
