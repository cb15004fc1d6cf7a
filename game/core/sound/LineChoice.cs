namespace FumbleStar;

public enum CommentarySelectionMethod { LeastPlayed = 1, Random = 2, RandomLeastPlayed = 3 }

/// <summary>Chooses among lines that would all fit, and remembers what has been said.</summary>
public sealed class LineChoice(Chance chance)
{
    private readonly Dictionary<SoundClip, int> playCounts = [];
    private SoundClip? last;

    /// <summary>Null where nothing is recorded.</summary>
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
        if (line is not null) playCounts[line] = CountOf(line) + 1;
        return last = line;
    }

    private List<SoundClip> LeastPlayed(IReadOnlyList<SoundClip> lines)
    {
        var least = lines.Min(CountOf);
        List<SoundClip> fresh = [.. lines.Where(line => CountOf(line) == least)];
        if (fresh.Count > 1) fresh.Remove(last!); // not twice in a row
        return fresh;
    }

    private int CountOf(SoundClip line) => playCounts.GetValueOrDefault(line);
}
