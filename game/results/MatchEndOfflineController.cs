namespace FumbleStar;

/// <summary>Nobody pays for a match without the office.</summary>
public sealed class MatchEndOfflineController : MatchEndFiguresController
{
    protected override bool IsPaid => false;

    /// <summary>The next one is in another stadium; one that was begun without the menu just begins anew.</summary>
    protected override void PlayAgain()
    {
        if (DataManager.Instance.OfflineMode) LoadingManager.Instance.LoadOfflineGame();
        else base.PlayAgain();
    }
}
