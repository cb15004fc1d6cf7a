namespace Server;

/// <summary>
/// Stores the results of kicking games. After every third league match of a season, the user can play one bonus game for cash and coins.
/// </summary>
public sealed class KickingGames(RequestContext context)
{
    /// <param name="score">Points of the user; negative if the user has left the game. A bonus game can then still be played.</param>
    public void End(int id, int score)
    {
        var wasLeft = score < 0;
        if (context.Catalogue.MiniGames.ById(id) is not { MaxScore: > 0 } game) return;
        score = Math.Clamp(score, 0, game.MaxScore);
        var row = context.MiniGameRows.FirstOrDefault(row => row.MiniGameId == id)
            ?? context.MiniGameRows.Add(new UserMiniGame { MiniGameId = id });
        var best = score > row.HighScore;
        (row.Score, row.HighScore) = (score, Math.Max(score, row.HighScore));
        if (wasLeft || game.Type != MiniGame.MiniGameType.Bonus || !context.Stats.MiniGameWaits) return;
        context.Stats.MiniGameWaits = false;
        context.Wallet.Add(context.Rules.MiniGame.CashForAll * score / game.MaxScore, best ? context.Rules.MiniGame.CoinsForAll : 0);
    }
}
