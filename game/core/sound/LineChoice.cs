namespace FumbleStar;

public enum CommentarySelectionMethod { LeastPlayed = 1, Random = 2, RandomLeastPlayed = 3 }

/// <summary>Counts how often each line has been played since the game began, so that the next match prefers others.</summary>
internal sealed class HeardLines : Singleton<HeardLines>
{
    public readonly Dictionary<string, int> Counts = [];
}

/// <summary>Chooses one of several lines that fit, and counts how often each was played.</summary>
/// <param name="before">Play counts of earlier matches, which decide between lines that were played equally often since.</param>
public sealed class LineChoice(SeededRandom chance, Dictionary<string, int>? before = null)
{
    private readonly Dictionary<string, int> totalCounts = before ?? [];
    private readonly Dictionary<SoundClip, int> playCounts = [];
    private SoundClip? lastLine;

    /// <summary>Returns null if there are no recordings.</summary>
    public SoundClip? Choose(IReadOnlyList<SoundClip> lines, CommentarySelectionMethod method)
    {
        if (lines.Count == 0) return null;
        var line = method switch
        {
            CommentarySelectionMethod.LeastPlayed => lines.LastOrDefault(line => CountOf(line) == 0) ?? lines.MinBy(CountOf),
            CommentarySelectionMethod.Random => chance.Pick(lines),
            CommentarySelectionMethod.RandomLeastPlayed => chance.Pick(LeastPlayed(lines)),
            _ => null,
        };
        if (line is not null) (playCounts[line], totalCounts[line.Name]) = (CountOf(line) + 1, totalCounts.GetValueOrDefault(line.Name) + 1);
        return lastLine = line;
    }

    private List<SoundClip> LeastPlayed(IReadOnlyList<SoundClip> lines)
    {
        var least = lines.Min(PlayCountsOf);
        List<SoundClip> fresh = [.. lines.Where(line => PlayCountsOf(line) == least)];
        if (fresh.Count > 1) fresh.Remove(lastLine!); // not twice in a row
        return fresh;

        (int, int) PlayCountsOf(SoundClip line) => (CountOf(line), totalCounts.GetValueOrDefault(line.Name));
    }

    private int CountOf(SoundClip line) => playCounts.GetValueOrDefault(line);
}
