namespace Tools;

/// <summary>Log of a simulated user's actions, and of the faults that were found.</summary>
/// <param name="trace">Called with each line as it is written; null for none.</param>
internal sealed class ActionLog(Action<string>? trace)
{
    private const int RecentCount = 12; // actions that are reported with a fault

    // Start value and factor of the FNV-1a hash, which is the same in every process.
    private const ulong Seed = 14695981039346656037, Prime = 1099511628211;

    private readonly Queue<string> recent = new();
    private readonly Dictionary<string, UserSimulationFault> faults = [];
    private ulong hash = Seed;

    public int ActionCount { get; private set; }

    /// <summary>
    /// Number of seasons, championships and promotions that have ended during play, by kind and open screen, such as "Season in League
    /// match".
    /// </summary>
    public SortedDictionary<string, int> Ends { get; } = [];

    public UserSimulationFault[] Faults => [.. faults.Values];

    /// <summary>
    /// Hash of the times, places and random states of all actions. Equal seeds must give equal hashes. The wording of actions is left out,
    /// so that it can change.
    /// </summary>
    public string Checksum => $"{hash:x16}";

    public void CountEnd(string what)
    {
        Ends[what] = Ends.GetValueOrDefault(what) + 1;
        trace?.Invoke($"the end of the {what}");
    }

    /// <param name="randomState">State of the random numbers. It changes the <see cref="Checksum"/>, but isn't logged.</param>
    public void Add(double second, string action, string place, string randomState)
    {
        ActionCount++;
        var line = $"{second:0.0} {action}";
        trace?.Invoke($"{line}    at {place}");
        foreach (var letter in $"{second:0.0} {place} {randomState}") hash = (hash ^ letter) * Prime;
        recent.Enqueue(line);
        while (recent.Count > RecentCount) recent.Dequeue();
    }

    /// <summary>
    /// Records a fault. Leaves it out if the same rule was broken at the same place before, with the same message apart from numbers.
    /// </summary>
    public void AddFault(double second, string rule, string message, string place)
    {
        var kind = string.Concat(message.Split('\n')[0].Where(static letter => !char.IsDigit(letter)));
        var fault = new UserSimulationFault
        {
            rule = rule, message = message, place = place, second = Math.Round(second, 1), lastActions = [.. recent],
        };
        if (!faults.TryAdd($"{rule} {kind} {place}", fault)) return;
        trace?.Invoke($"{second:0.0} FAULT {rule}: {message}    at {place}");
    }
}
