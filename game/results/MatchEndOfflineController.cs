namespace FumbleStar;

/// <summary>Result screen after an offline match, which pays nothing.</summary>
public sealed class MatchEndOfflineController : MatchEndStatisticsController
{
    protected override bool IsPaid => false;

    /// <summary>Starts an offline match in the next stadium. A match that was started without the menu just restarts.</summary>
    protected override void PlayAgain()
    {
        if (DataManager.Instance.OfflineMode) LoadingManager.Instance.LoadOfflineGame();
        else base.PlayAgain();
    }
}
