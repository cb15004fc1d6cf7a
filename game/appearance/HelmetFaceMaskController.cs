namespace FumbleStar;

/// <summary>Puts a character's helmet on and takes it off. The helmet hides the ears and most of the hair.</summary>
public sealed class HelmetFaceMaskController : Component
{
    public PlayerCharacterSpriteController figure = null!;

    public bool maskActive { get; private set; } = true;

    public void EnableMask() => SetHelmetOn(true);

    /// <summary>Takes the helmet off and hides it.</summary>
    public void DisableMask() => SetHelmetOn(false);

    public void ChangeMask() => SetHelmetOn(!maskActive);

    private void SetHelmetOn(bool on)
    {
        figure.rig.Helmet.SetActive(on);
        SetMaskActive(on);
    }

    /// <summary>Draws the face as it looks with or without a helmet. The helmet itself stays as it is.</summary>
    public void SetMaskActive(bool active)
    {
        if (maskActive == active) return;
        maskActive = figure.rig.HelmetMask.Enabled = active; // an enabled mask would show parts of a clipped figure outside its window
        figure.DrawFace();
    }
}
