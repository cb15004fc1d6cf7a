namespace FumbleStar;

/// <summary>Result screen after a match against a friend, which pays nothing. Leaving it informs the friend's game.</summary>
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
