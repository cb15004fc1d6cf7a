namespace FumbleStar;

/// <summary>What the player sees while the match stands still.</summary>
public sealed class PausePanelController : Component
{
    public Orvane.UI.PopupPanelController pausePanel = null!;

    /// <summary>The match has come to a stop, so that it can be let on again.</summary>
    public bool allowResume;

    public void ShowPauseMenu() => pausePanel.ShowPanel();
    public void HidePauseMenu() => pausePanel.HidePanel();

    public void Resume()
    {
        if (allowResume) LevelController.instance?.ResumeGame();
    }
}
