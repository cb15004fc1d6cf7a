namespace FumbleStar;

/// <summary>Picks items at random, each with a probability in proportion to its weight.</summary>
/// <param name="random">Random source; null for the world's seeded one. Cosmetic effects pass <c>World.CosmeticRandom</c>.</param>
public sealed class WeightedRandomCollection<T>(SeededRandom? random = null)
{
    private readonly record struct WeightedRandomItem(float Weighting, T Item);

    // Weighting is the sum of all weights up to and including this item.
    private readonly List<WeightedRandomItem> weightedRandomItems = [];
    private float accumulatedWeight;

    public void AddItem(T item, float weighting)
    {
        accumulatedWeight += weighting;
        weightedRandomItems.Add(new WeightedRandomItem(accumulatedWeight, item));
    }

    /// <summary>Returns a random item; the default value if the collection is empty.</summary>
    public T? GetRandomItem()
    {
        var threshold = (random ?? World.Current.GameRandom).Value * accumulatedWeight;
        foreach (var (weighting, item) in weightedRandomItems)
            if (weighting >= threshold) return item;
        return default;
    }
}
