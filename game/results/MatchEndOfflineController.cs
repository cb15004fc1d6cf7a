namespace FumbleStar;

/// <summary>What both teams have done, side by side. Serves all matches without a screen of their own; offline nobody is paid.</summary>
public class MatchEndOfflineController : MatchEndController
{
    private const float TitleRoom = 690;

    protected override string Drawing => "result";
    protected override bool IsPaid => false;

    protected override void Tell()
    {
        ShowPlayers(Game.winners ?? Match.team1, happy: true);
        Stamp(Game.winners is null ? "DRAW!" : $"{(Won ? OwnName : OpponentName)} WIN!", TitleRoom, silver: Lost);
        ResultsTable.Create(Page["table"].Box, Game, Match);
        Page.Show("rewards", IsPaid);
        foreach (var part in (ReadOnlySpan<string>)["cash", "coins", "experience"]) Page.Show(part, false);
    }

    protected override void TellPay(UserMatchStats pay)
    {
        var coins = pay.PointsCoins + pay.BonusCoins;
        Page.Show("cash");
        Page.Show("coins", coins > 0);
        Page.Text("coins-won").Text = $"+{coins}";
        Telling.Sound("cashLerpSFX").Then(0.8f, done => Page.Text("cash-value").Text = $"+{pay.TotalCash * done:0}");
        TellExperience(pay);
    }

    protected override void PlayAgain()
    {
        if (!DataManager.Instance.OfflineMode) base.PlayAgain();
        else
        {
            LoadingManager.Instance.loading = false;
            LoadingManager.Instance.LoadOfflineGame();
        }
    }
}
