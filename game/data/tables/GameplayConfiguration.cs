namespace FumbleStar;

/// <summary>What the server can change about every match.</summary>
public sealed class GameplayConfiguration
{
    public int MatchTime, DisplayedMatchTime; // seconds
    public bool AdaptiveDifficulty;
    public int AdaptiveDifficultyScoreDifference;
    public int DefaultCameraMode;
}
