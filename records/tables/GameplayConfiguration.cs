namespace FumbleStar;

/// <summary>Settings for all matches, which the server can change.</summary>
public sealed class GameplayConfiguration
{
    public int MatchTime; // duration of a match in seconds
    public int DisplayedMatchTime; // seconds that the match clock counts during MatchTime
    public bool AdaptiveDifficulty; // true if the computer's level adapts to the score; ignored if there is an AdaptiveDifficulty table
    public int AdaptiveDifficultyScoreDifference; // points by which the user must lead or trail before the computer's level changes
    public int DefaultCameraMode; // camera view for new users
    public int DoubledMatchesADay; // largest number of matches a day that pay double, for users with double cash
    public int MostCoinsFound = int.MaxValue; // most coins that a user finds in a match: birds drop no more, the server pays for no more
}
