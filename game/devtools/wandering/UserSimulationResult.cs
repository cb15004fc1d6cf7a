namespace FumbleStar;

/// <summary>A rule that was broken, where that was seen first, and what the user had done before.</summary>
public sealed class UserSimulationFault
{
    public string rule = "", message = "", place = "";
    public double second; // of game time since the first session
    public string[] deeds = []; // the last ones before the fault
}

/// <summary>Result of one simulated user.</summary>
public sealed class UserSimulationResult
{
    public int seed;
    public string habits = "";
    public double minutes, speed; // game time, and how many times faster than real time it ran
    public int sessions, deeds, matches;
    public string checksum = ""; // hash of all actions, the same for the same seed
    public UserSimulationFault[] faults = [];
}

/// <summary>Total of several simulated users.</summary>
public sealed class UserSimulationTotals
{
    public double minutes;
    public int lives, matches, faults;
}
