namespace FumbleStar;

/// <summary>What was opened in a list closes when somebody scrolls it.</summary>
public sealed class HideToggles : Component
{
    protected override void OnWake() => GetComponent<ScrollView>()?.Changed.Add(CloseToggles);

    /// <param name="value">How far the list is scrolled.</param>
    public void CloseToggles(Vector2 value) => GetComponent<BetterToggleGroup>()?.SetAllTogglesOff();
}
