namespace FumbleStar;

/// <summary>Result screen after a friendly match, which pays nothing. The other user's game is informed when the user leaves.</summary>
public sealed class MatchEndSocialController : MatchEndStatisticsController
{
    protected override bool IsPaid => false;

    protected override void PlayAgain()
    {
        CurrentSocialMatch.Instance.Challenge(CurrentSocialMatch.Instance.matchStatus?.UserBId ?? 0);
        base.PlayAgain();
    }

    protected override void LeaveForMenu()
    {
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchCancelled();
        base.LeaveForMenu();
    }
}
