namespace FumbleStar;

/// <summary>Tells whether the helmet is on the head, where it hides ears and most of the hair. Clips that take it off call this by name.</summary>
public sealed class HelmetFaceMaskController : Component
{
    public PlayerCharacterSpriteController figure = null!;

    public bool maskActive { get; private set; } = true;

    public void EnableMask() => SetMaskActive(true);
    public void DisableMask() => SetMaskActive(false);

    public void SetMaskActive(bool active)
    {
        if (maskActive == active) return;
        maskActive = active;
        figure.DrawFace();
    }
}
