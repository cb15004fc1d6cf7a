namespace Server;

/// <summary>
/// Stores the results of kicking games. After every third league match of a season, the user can play one bonus game for cash and coins.
/// </summary>
public sealed class KickingGames(RequestContext context)
{
    public void End(int id, int score)
    {
        if (context.Catalogue.MiniGames.ById(id) is not { MaxScore: > 0 } game) return;
        score = Math.Clamp(score, 0, game.MaxScore);
        var row = context.MiniGameRows.FirstOrDefault(row => row.MiniGameId == id)
            ?? context.MiniGameRows.Add(new UserMiniGame { MiniGameId = id });
        var best = score > row.HighScore;
        (row.Score, row.HighScore) = (score, Math.Max(score, row.HighScore));
        if (game.Type != MiniGame.MiniGameType.Bonus || !context.Stats.MiniGameWaits) return;
        context.Stats.MiniGameWaits = false;
        context.Wallet.Add(context.Rules.MiniGame.CashForAll * score / game.MaxScore, best ? context.Rules.MiniGame.CoinsForAll : 0);
    }
}
