namespace FumbleStar;

/// <summary>Animation events of figures on screens. The clips call these methods by name.</summary>
public sealed class UIPlayerAnimationEvents : Component
{
    public UIPlayerCharacterController controller = null!;

    public void SetAnimatingTrue() => controller.animating = true;
    public void SetAnimatingFalse() => controller.animating = false;

    public void HideHelmet() => controller.ShowHelmet(false);
    public void ShowHelmet() => controller.ShowHelmet(true);
}
