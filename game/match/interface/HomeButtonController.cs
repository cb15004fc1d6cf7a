namespace FumbleStar;

/// <summary>The way from a match to the menu.</summary>
public sealed class HomeButtonController : Component
{
    private static HomeButtonController? present;

    public static HomeButtonController? instance => present.OrNull();

    public Button? button;
    public bool buttonActive = true;

    protected override void OnWake() => present = this;

    public void SetActive(bool active) => Object.SetActive(active);

    /// <summary>It stays where it is, but nobody can press it.</summary>
    public void HideButton()
    {
        if (button is not null) button.Interactable = false;
        buttonActive = false;
    }
}
