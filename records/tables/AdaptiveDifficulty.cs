namespace FumbleStar;

/// <summary>Settings by which the computer's level adapts to the score during a match.</summary>
public sealed class AdaptiveDifficulty
{
    public int Id;
    public bool Enabled;
    public int Cutoff1ScoreDifference; // points by which the user must lead or trail before the level changes
    public int Cutoff1Adjustment; // number of levels by which the computer's level rises or falls each time
    public bool AdjustOnRestart; // true to adapt the level after each score
    public bool AdjustOnTimer; // true to adapt the level at random times, from AdjustMinTime to AdjustMaxTime seconds apart
    public int AdjustMinTime, AdjustMaxTime;
    public int MaxChangePerGame;
}
