namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Control, IClickable
{
    public Listeners Clicked { get; } = new();

    public void OnPointerClick(Pointer pointer)
    {
        if (IsUsable) Clicked.Invoke();
    }
}
