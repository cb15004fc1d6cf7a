namespace FumbleStar;

/// <summary>A stadium: its pictures, its scene, and the stake and reward of a knockout there.</summary>
public sealed class Level : Item
{
    public enum LevelConditions { Default = 0, Daytime = 1, Evening = 2, Night = 3 }

    public string ThumbnailName = "";
    public string EmblemName = "";
    public string SceneName = "";
    public LevelConditions Conditions;
    public int EntryFeeCash; // stake of a knockout: cash that the user gains for a win, or pays for a defeat
    public int EntryFeeCoins;

    public int ColorSky;
    public int Color1;
    public int Color2;
    public int Detail1;
    public int Detail2;

    public int RewardId; // amount that the loading screen shows as the reward for a win
    public int RewardItemType;
    public int AILevel;

    public Level Copy() => (Level)MemberwiseClone();
}
