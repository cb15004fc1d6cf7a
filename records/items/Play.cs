namespace FumbleStar;

/// <summary>A formation: start positions and roles of the three players.</summary>
public sealed class Play : Item
{
    public enum PlayerType { Default = 0, Neutral = 1, OffencePasser = 2, OffenceRunner = 3, DefenceChaser = 4, DefenceBlock = 5 }

    public string Description = "";

    public float Player1X;
    public float Player1Y;
    public int Player1Type; // value of enum PlayerType

    public float Player2X;
    public float Player2Y;
    public int Player2Type;

    public float Player3X;
    public float Player3Y;
    public int Player3Type;
}
