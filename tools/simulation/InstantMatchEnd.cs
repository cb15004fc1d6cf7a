namespace Tools;

/// <summary>Ends a match at a kick-off with a given winner and some statistics, to test the result screens without playing.</summary>
internal static class InstantMatchEnd
{
    /// <summary>
    /// True if the match can be ended now: while the angle of a kick-off is being chosen, before any score. After a score, the given winner
    /// might not have more points.
    /// </summary>
    public static bool CanEnd => LevelController.instance is { kickOffController.kickMeter.setAngle: true }
        && CurrentGame.Instance is { Team1Score: 0, Team2Score: 0 };

    public static void End(WinningTeam winner)
    {
        var (game, isKnockout) = (CurrentGame.Instance, LevelController.instance!.GameType == GameType.Knockout);
        if (isKnockout && winner == WinningTeam.Player1)
            game.beatenTeams.AddRange(ItemCollection.Instance.OfflineTeams.Skip(3).Take(3).Select(static team => team.CopyWithItems()));
        Score(winner == WinningTeam.Player1 ? 3 : isKnockout ? 0 : 2, team2: false);
        Score(winner == WinningTeam.Player2 ? 3 : 2, team2: true);
        game.EndCurrentMatch((int)winner);
    }

    private static void Score(int touchdowns, bool team2)
    {
        var (match, game) = (LevelController.instance!, CurrentGame.Instance);
        var team = match.CharactersOf(team2);
        for (var i = 0; i < touchdowns; i++)
        {
            match.AddMatchEvent(MatchEventType.Touchdown, team[i % team.Count]);
            game.CountTouchdown(team2 ? Direction.Left : Direction.Right);
        }
        for (var i = 0; i < 8; i++) match.AddMatchEvent(MatchEventType.CompletedTackle, team[i % team.Count]);
        match.statistics.AddRushYards(team[0], 145);
        game.UpdateScore();
    }
}
