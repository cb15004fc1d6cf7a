namespace FumbleStar;

/// <summary>After a stage of a championship, whose own screen tells how it goes on.</summary>
public sealed class MatchEndChampionshipController : MatchEndFiguresController
{
    protected override void Tell()
    {
        base.Tell();
        Page["play-again"].Text().Text = "ON WE GO!";
    }

    /// <summary>Bowl games have an entry fee: whoever wins has it back, and as much again.</summary>
    protected override int CoinsAtStake =>
        (Won ? 1 : Lost ? -1 : 0) * (GameSettings.Instance.GetRecord<ChampionshipStage>(FS2Settings.CHAMPIONSHIP_STAGE_KEY)?.EntryFee ?? 0);

    protected override void PlayAgain() => LeaveForMenu();
}
