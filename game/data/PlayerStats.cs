namespace FumbleStar;

/// <summary>Component with a player's stats. The game doesn't use it: stats of players are in <see cref="Player"/>.</summary>
public sealed class PlayerStats : Component
{
    public float speed = 78.8f;
    public float strength = 52.5f;
    public float agility = 35.6f;
    public float throwing = 25.1f;
    public float stamina = 92.5f;
    public int trainingPoints = 150;
}
