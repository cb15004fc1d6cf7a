namespace Orvane.Audio;

/// <summary>What the control beside it sounds like when it is clicked. It goes before the control, which may be gone after the click.</summary>
public sealed class ClickSound : Component, IClickable
{
    /// <summary>One of the <see cref="AudioManager.SFXClips"/>.</summary>
    public string Name = "Press";

    public void OnPointerClick(Pointer pointer)
    {
        if (GetComponent<Control>() is { IsUsable: true }) AudioManager.instance?.PlaySFX(Name);
    }
}
