namespace FumbleStar;

/// <summary>A stadium: its pictures, its scene, and what a game there costs and brings.</summary>
public sealed class Level : Item
{
    public enum LevelConditions { Default = 0, Daytime = 1, Evening = 2, Night = 3 }

    public string ThumbnailName = "";
    public string EmblemName = "";
    public string SceneName = "";
    public LevelConditions Conditions;
    public int EntryFeeCash; // the stake; the winner gets it twice
    public int EntryFeeCoins;

    public int ColorSky;
    public int Color1;
    public int Color2;
    public int Detail1;
    public int Detail2;

    public int RewardId; // the amount shown as the reward for a win
    public int RewardItemType;
    public int AILevel;

    public Level Copy() => (Level)MemberwiseClone();
}
