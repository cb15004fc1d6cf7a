namespace FumbleStar;

/// <summary>Closes what a toggle of its group has opened, as soon as somebody scrolls: <c>scroll.Changed.Add(hide.CloseToggles)</c>.</summary>
public sealed class HideToggles : Component
{
    public void CloseToggles(Vector2 value) => GetComponent<ToggleGroup>()?.SwitchAllOff();
}
