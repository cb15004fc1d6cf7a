namespace FumbleStar;

/// <summary>How the opponent's level follows the score during a match.</summary>
public sealed class AdaptiveDifficulty
{
    public int Id;
    public bool Enabled;
    public int Cutoff1ScoreDifference; // points ahead or behind that change the level
    public int Cutoff1Adjustment; // levels by which it then changes
    public bool AdjustOnRestart; // changes it after each score
    public bool AdjustOnTimer; // changes it at random times, AdjustMinTime to AdjustMaxTime seconds apart
    public int AdjustMinTime, AdjustMaxTime;
    public int MaxChangePerGame;
}
