namespace Tools;

/// <summary>A broken rule: where it was noticed first, and what the user had done before.</summary>
public sealed class UserSimulationFault
{
    public string rule = "", message = "", place = "";
    public double second; // game time since the start of the first session
    public string[] lastActions = [];
}

/// <summary>Result of one simulated user.</summary>
public sealed class UserSimulationResult
{
    public int seed;
    public string habits = "";
    public double minutes; // game time
    public double speed;   // game time divided by real time
    public int sessions, actions, matches;
    public string checksum = ""; // hash of all actions, the same for the same seed
    public SortedDictionary<string, int> ends = []; // how many seasons, championships and promotions ended, by kind and open screen
    public UserSimulationFault[] faults = [];
}

/// <summary>Totals of several simulated users.</summary>
public sealed class UserSimulationTotals
{
    public double minutes; // game time
    public int users;
    public int matches, faults;
    public SortedDictionary<string, int> ends = []; // how many seasons, championships and promotions ended, by kind and open screen
}
