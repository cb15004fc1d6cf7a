namespace FumbleStar;

/// <summary>What the movements of a figure on a screen tell of themselves. Their clips call this by name.</summary>
public sealed class UIPlayerAnimationEvents : Component
{
    public UIPlayerCharacterController controller = null!;

    public void SetAnimatingTrue() => controller.animating = true;
    public void SetAnimatingFalse() => controller.animating = false;

    public void HideHelmet() => controller.ShowHelmet(false);
    public void ShowHelmet() => controller.ShowHelmet(true);
}
