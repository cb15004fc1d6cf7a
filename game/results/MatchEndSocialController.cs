namespace FumbleStar;

/// <summary>Friends play for honour. Whoever leaves tells the other.</summary>
public sealed class MatchEndSocialController : MatchEndFiguresController
{
    protected override bool IsPaid => false;

    protected override void PlayAgain()
    {
        CurrentSocialMatch.Instance.Ask(CurrentSocialMatch.Instance.matchStatus?.UserBId ?? 0);
        base.PlayAgain();
    }

    protected override void LeaveForMenu()
    {
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchCancelled();
        base.LeaveForMenu();
    }
}
