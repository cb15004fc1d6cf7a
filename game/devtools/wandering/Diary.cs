namespace FumbleStar;

/// <summary>What somebody has done, and what was wrong then.</summary>
/// <param name="trace">Hears of everything at once.</param>
internal sealed class Diary(Action<string>? trace)
{
    private const int Remembered = 12; // deeds

    // FNV-1a, which is the same in every process.
    private const ulong Seed = 14695981039346656037, Prime = 1099511628211;

    private readonly Queue<string> recent = new();
    private readonly Dictionary<string, WanderFault> faults = [];
    private ulong course = Seed;

    public int Deeds { get; private set; }
    public WanderFault[] Faults => [.. faults.Values];

    /// <summary>Short for all that was written here.</summary>
    public string Course => $"{course:x16}";

    /// <param name="state">What else is different when something has gone another way.</param>
    public void Note(double second, string deed, string place, string state)
    {
        Deeds++;
        var line = $"{second:0.0} {deed}";
        trace?.Invoke($"{line}    at {place}");
        foreach (var letter in $"{line} {place} {state}") course = (course ^ letter) * Prime;
        recent.Enqueue(line);
        while (recent.Count > Remembered) recent.Dequeue();
    }

    /// <summary>Once for each kind and place.</summary>
    public void Tell(double second, string rule, string words, string place)
    {
        var kind = string.Concat(words.Split('\n')[0].Where(static letter => !char.IsDigit(letter)));
        if (!faults.TryAdd($"{rule} {kind} {place}", new WanderFault { rule = rule, words = words, place = place, second = Math.Round(second, 1), deeds = [.. recent] })) return;
        trace?.Invoke($"{second:0.0} FAULT {rule}: {words}    at {place}");
    }
}
