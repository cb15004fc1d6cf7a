/*
 * Reports a missing or ownerless ball once every check for 15 seconds has found one of the two.
 */
namespace Tools;

/// <summary>In a match, a loose ball must soon be picked up.</summary>
public sealed class LooseBallCheck() : GameCheck(patience: 15)
{
    protected override string? Check(double now)
    {
        if (LevelController.instance is not { gameState: GameState.playing, miniGameMode: false } match) return null;
        // Returning null makes FindFault forget when the fault began, so the full 15 seconds start
        // again after a pause.
        if (match.World.Clock.Paused) return null;
        if (match.ball.OrNull() is not { } ball) return "there is no ball";
        if (ball.Owner is not null) return null;
        var players = match.AllCharacters.Select(static character => $"{character.X:0.0} {character.state}");
        return $"nobody gets the ball at {ball.rb.Position}; {string.Join(", ", players)}";
    }
}
