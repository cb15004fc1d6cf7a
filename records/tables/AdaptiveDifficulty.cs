namespace FumbleStar;

/// <summary>How the opponent grows better or worse with the score.</summary>
public sealed class AdaptiveDifficulty
{
    public int Id;
    public bool Enabled;
    public int Cutoff1ScoreDifference; // points ahead or behind that change the level
    public int Cutoff1Adjustment; // by so many
    public bool AdjustOnRestart; // after a score
    public bool AdjustOnTimer; // and between these seconds
    public int AdjustMinTime, AdjustMaxTime;
    public int MaxChangePerGame;
}
