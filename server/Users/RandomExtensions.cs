namespace Server;

public static class RandomExtensions
{
    /// <summary>Picks a random row, each with a probability proportional to its weight.</summary>
    public static T PickByWeight<T>(this SeededRandom random, IReadOnlyList<T> rows, Func<T, int> weight)
    {
        var number = random.Range(0, rows.Sum(weight));
        foreach (var row in rows)
            if ((number -= weight(row)) < 0) return row;
        return rows[^1];
    }
}
