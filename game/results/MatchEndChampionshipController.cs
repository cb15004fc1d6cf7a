namespace FumbleStar;

/// <summary>Result screen after a championship stage. The championship goes on in the menu, so both buttons lead there.</summary>
public sealed class MatchEndChampionshipController : MatchEndStatisticsController
{
    protected override void ShowResult()
    {
        base.ShowResult();
        Page["play-again"].Text().Text = "ON WE GO!";
    }

    /// <summary>Coins won or lost by the entry fee of a bowl game. The winner gets the fee back, and the same amount on top.</summary>
    protected override int CoinsAtStake =>
        (Won ? 1 : Lost ? -1 : 0) * (GameSettings.Instance.GetRecord<ChampionshipStage>(FS2Settings.CHAMPIONSHIP_STAGE_KEY)?.EntryFee ?? 0);

    protected override void PlayAgain() => LeaveForMenu();
}
