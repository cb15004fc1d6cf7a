namespace FumbleStar;

/// <summary>Log of what a simulated user has done, and of the faults that were found.</summary>
/// <param name="trace">Called with each line as it is written; null for none.</param>
internal sealed class ActionLog(Action<string>? trace)
{
    private const int RecentCount = 12; // actions that are reported with a fault

    // FNV-1a, a hash that is the same in every process.
    private const ulong Seed = 14695981039346656037, Prime = 1099511628211;

    private readonly Queue<string> recent = new();
    private readonly Dictionary<string, UserSimulationFault> faults = [];
    private ulong hash = Seed;

    public int ActionCount { get; private set; }
    public UserSimulationFault[] Faults => [.. faults.Values];

    /// <summary>Hash of the whole log. Equal seeds must give equal hashes.</summary>
    public string Checksum => $"{hash:x16}";

    /// <param name="state">Goes into the hash only, to reveal runs that differ.</param>
    public void Add(double second, string deed, string place, string state)
    {
        ActionCount++;
        var line = $"{second:0.0} {deed}";
        trace?.Invoke($"{line}    at {place}");
        foreach (var letter in $"{line} {place} {state}") hash = (hash ^ letter) * Prime;
        recent.Enqueue(line);
        while (recent.Count > RecentCount) recent.Dequeue();
    }

    /// <summary>Reports a fault, once for each kind and place.</summary>
    public void AddFault(double second, string rule, string words, string place)
    {
        var kind = string.Concat(words.Split('\n')[0].Where(static letter => !char.IsDigit(letter)));
        if (!faults.TryAdd($"{rule} {kind} {place}", new UserSimulationFault { rule = rule, message = words, place = place, second = Math.Round(second, 1), deeds = [.. recent] })) return;
        trace?.Invoke($"{second:0.0} FAULT {rule}: {words}    at {place}");
    }
}
