/*
 * Examines both teams while a match is in play and its clock runs, and reports a team whose user
 * controls no character.
 */
namespace Tools;

/// <summary>While the ball is in play, each user must control a player.</summary>
public sealed class ControlledPlayerCheck() : GameCheck(patience: 3)
{
    /// <summary>
    /// Team 2 is examined only if team 1 has no fault, so one message names one team.
    /// </summary>
    protected override string? Check(double now) =>
        LevelController.instance is { gameState: GameState.playing, World.Clock.Paused: false } match
            ? FindFault(match, team2: false) ?? FindFault(match, team2: true)
            : null;

    private static string? FindFault(LevelController match, bool team2)
    {
        if (!match.HasUser(team2) || match.ControlledCharacter(team2).OrNull() is not null) return null;
        var team = match.CharactersOf(team2).Select(static character => $"{character.X:0.0} {character.state}");
        return $"the user of team {(team2 ? 2 : 1)} controls no player; {string.Join(", ", team)}";
    }
}
