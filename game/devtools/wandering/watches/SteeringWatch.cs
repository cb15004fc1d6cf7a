using GameState = FumbleStar.GameplayController.GameState;

namespace FumbleStar;

/// <summary>While the ball is in play, the user steers somebody.</summary>
public sealed class SteeringWatch() : Watch(patience: 3)
{
    protected override string? Look(double now) =>
        LevelController.instance is { gameState: GameState.playing, spectateMode: false, World.Clock.Paused: false } match && match.controllingPlayer1.OrNull() is null
            ? $"nobody is steered; {string.Join(", ", match.Player1Characters.Select(static character => $"{character.X:0.0} {character.state}"))}" : null;
}
