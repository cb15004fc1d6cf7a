namespace FumbleStar;

/// <summary>The board that covers a scene until it is ready to be seen.</summary>
public sealed class MenuTransitionController : Component
{
    public SceneObject? board;
    public float fadeOutDuration = 0.1f; // seconds

    /// <summary>Takes the board away.</summary>
    /// <returns>Seconds until it is gone.</returns>
    public float FadeOut()
    {
        board?.SetActive(false);
        return fadeOutDuration;
    }
}
