namespace FumbleStar;

/// <summary>Keeps the player from pressing anything while the game finds its way back to the server, until the user has arrived.</summary>
public sealed class BlockingPanelController : Singleton<BlockingPanelController>
{
    public SceneObject? panel; // covers the screen

    /// <summary>Null until a scene has brought one.</summary>
    public static BlockingPanelController? instance => Present;

    protected override void OnCreated() => CurrentUser.OnUserChanged += HidePanel;
    protected override void OnDestroy() => CurrentUser.OnUserChanged -= HidePanel;

    public void ShowPanel() => panel?.SetActive(true);

    private void HidePanel(User user) => panel?.SetActive(false);
}
