namespace FumbleStar;

/// <summary>Draws items, each as often as its weight asks for.</summary>
/// <param name="chance">Where the draws come from: the world's chance, unless they are for mere show.</param>
public sealed class WeightedRandomCollection<T>(Chance? chance = null)
{
    private readonly record struct WeightedRandomItem(float Weighting, T Item);

    // Each with the sum of all weights up to its own.
    private readonly List<WeightedRandomItem> weightedRandomItems = [];
    private float accumulatedWeight;

    public void AddItem(T item, float weighting)
    {
        accumulatedWeight += weighting;
        weightedRandomItems.Add(new WeightedRandomItem(accumulatedWeight, item));
    }

    /// <summary>The default value when there is nothing to draw.</summary>
    public T? GetRandomItem()
    {
        var drawn = (chance ?? World.Current.Chance).Value * accumulatedWeight;
        foreach (var (weighting, item) in weightedRandomItems)
            if (weighting >= drawn) return item;
        return default;
    }
}
