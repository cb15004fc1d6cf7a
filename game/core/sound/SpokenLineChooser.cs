namespace FumbleStar;

public enum CommentarySelectionMethod { LeastPlayed = 1, Random = 2, RandomLeastPlayed = 3 }

/// <summary>Counts how often each spoken line was played since the program started, so that the next scene prefers other lines.</summary>
internal sealed class PlayedLines : Singleton<PlayedLines>
{
    public readonly Dictionary<string, int> Counts = [];
}

/// <summary>Chooses one of several spoken lines, and counts how often each was played.</summary>
/// <param name="earlierCounts">Play counts of earlier scenes. They decide between lines with equal counts in this scene.</param>
public sealed class SpokenLineChooser(SeededRandom random, Dictionary<string, int>? earlierCounts = null)
{
    private readonly Dictionary<string, int> totalCounts = earlierCounts ?? [];
    private readonly Dictionary<SoundClip, int> playCounts = [];
    private SoundClip? lastLine;

    /// <summary>Chooses one of the lines; null if there are none.</summary>
    public SoundClip? Choose(IReadOnlyList<SoundClip> lines, CommentarySelectionMethod method)
    {
        if (lines.Count == 0) return null;
        var line = method switch
        {
            CommentarySelectionMethod.LeastPlayed => lines.LastOrDefault(line => CountOf(line) == 0) ?? lines.MinBy(CountOf),
            CommentarySelectionMethod.Random => random.Pick(lines),
            CommentarySelectionMethod.RandomLeastPlayed => random.Pick(LeastPlayed(lines)),
            _ => null,
        };
        if (line is not null)
        {
            playCounts[line] = CountOf(line) + 1;
            totalCounts[line.Name] = totalCounts.GetValueOrDefault(line.Name) + 1;
        }
        return lastLine = line;
    }

    private List<SoundClip> LeastPlayed(IReadOnlyList<SoundClip> lines)
    {
        var fewest = lines.Min(PlayCountsOf);
        List<SoundClip> candidates = [.. lines.Where(line => PlayCountsOf(line) == fewest)];
        if (candidates.Count > 1) candidates.Remove(lastLine!); // don't play the same line twice in a row
        return candidates;

        (int, int) PlayCountsOf(SoundClip line) => (CountOf(line), totalCounts.GetValueOrDefault(line.Name));
    }

    private int CountOf(SoundClip line) => playCounts.GetValueOrDefault(line);
}
