namespace FumbleStar;

/// <summary>Points for a score. Game and server both use them, so that statistics agree with the scoreboard.</summary>
public static class ScorePoints
{
    public const int Touchdown = 6, FieldGoal = 3;
}
