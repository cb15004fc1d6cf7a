namespace FumbleStar;

/// <summary>Switches off all toggles in a list when the user scrolls it. The game doesn't use it.</summary>
public sealed class HideToggles : Component
{
    protected override void OnWake() => GetComponent<ScrollView>()?.Changed.Add(CloseToggles);

    /// <param name="value">Scroll position; not used.</param>
    public void CloseToggles(Vector2 value) => GetComponent<BetterToggleGroup>()?.SetAllTogglesOff();
}
