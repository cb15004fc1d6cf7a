namespace FumbleStar;

/// <summary>Something that is not as it should be, where it was seen first, and how somebody came there.</summary>
public sealed class WanderFault
{
    public string rule = "", words = "", place = "";
    public double second; // of the life
    public string[] deeds = []; // the last before it
}

/// <summary>What came of a life in the game.</summary>
public sealed class WanderedLife
{
    public int seed;
    public string temper = "";
    public double minutes, speed; // by the game's clock, and how many times faster than one on the wall
    public int evenings, deeds, matches;
    public string course = ""; // short for all that he did and saw: the same seed has the same
    public WanderFault[] faults = [];
}

/// <summary>What came of many of them.</summary>
public sealed class WanderedLives
{
    public double minutes;
    public int lives, matches, faults;
}
