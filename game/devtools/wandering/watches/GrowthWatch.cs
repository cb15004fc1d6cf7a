namespace FumbleStar;

/// <summary>Nothing grows from one visit to the menu's first page to the next.</summary>
public sealed class GrowthWatch(World world) : Watch
{
    private const int Most = 5; // times that there is more of something, and never less in between

    private Dictionary<string, (int Count, int Grown)> known = [];
    private bool visited;

    /// <summary>He is at home, and nothing moves there any more.</summary>
    public void Visit() => visited = true;

    protected override string? Look(double now)
    {
        if (!visited) return null;
        visited = false;
        return Grown();
    }

    private string? Grown()
    {
        var (before, grown) = (known, (string?)null);
        known = [];
        foreach (var kind in world.FindComponents<Component>(includeInactive: true).GroupBy(static component => $"{component.GetType().Name} {component.Object.Path}"))
        {
            var count = kind.Count();
            var (last, times) = before.GetValueOrDefault(kind.Key, (count, 0));
            if (count != last) times = count > last ? times + 1 : 0;
            known[kind.Key] = (count, times);
            if (times >= Most) grown ??= $"there is more and more of {kind.Key}: {count}";
        }
        return grown;
    }
}
