namespace FumbleStar;

public sealed class MiniGame : Item
{
    public enum MiniGameType { Tutorial = 1, Bonus = 2, Challenge = 3 }

    public string LevelShortCode = "";
    public string EmblemName = "";
    public MiniGameType Type;
    public int MaxScore;
}
