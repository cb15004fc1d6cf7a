namespace FumbleStar;

/// <summary>The buttons on the screen. They are there only while somebody can use them.</summary>
public sealed class TouchControlsController : Component
{
    public bool allowControlsActivation = true;
    public bool controlsActivated { get; private set; }

    public void ActivateControls() => controlsActivated |= allowControlsActivation;
    public void DeactivateControls() => controlsActivated = false;
}
