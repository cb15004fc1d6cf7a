namespace FumbleStar;

/// <summary>A helmet that can be knocked off its head.</summary>
public sealed class HelmetController : Component
{
    /// <summary>Knocks it off; the match puts it back before the next kick-off.</summary>
    public void Detach()
    {
        Object.SetActive(false);
        LevelController.instance?.detachedHelmets.Add(this);
    }

    public void Attach() => Object.SetActive(true);
}
