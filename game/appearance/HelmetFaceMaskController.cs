namespace FumbleStar;

/// <summary>Tells whether the helmet is on the head, where it hides ears and most of the hair.</summary>
public sealed class HelmetFaceMaskController : Component
{
    public PlayerCharacterSpriteController figure = null!;

    public bool maskActive { get; private set; } = true;

    /// <summary>Puts the helmet on.</summary>
    public void EnableMask() => Wear(true);

    /// <summary>Takes it off; it is gone then.</summary>
    public void DisableMask() => Wear(false);

    public void ChangeMask() => Wear(!maskActive);

    private void Wear(bool on)
    {
        figure.rig.Helmet.SetActive(on);
        SetMaskActive(on);
    }

    /// <summary>Shows the face as it is with or without a helmet, wherever that may be.</summary>
    public void SetMaskActive(bool active)
    {
        if (maskActive == active) return;
        maskActive = figure.rig.HelmetMask.Enabled = active; // else it would be one more window for a figure that is seen through one
        figure.DrawFace();
    }
}
