namespace Tools;

/// <summary>The number of components must not keep growing from one visit to the home screen to the next.</summary>
public sealed class ComponentGrowthCheck(World world) : GameCheck
{
    private const int MostIncreases = 5; // a leak is reported after this many increases without a decrease in between

    private Dictionary<string, (int Count, int Grown)> known = [];
    private bool visited;

    /// <summary>Called on the home screen, when all animations have ended.</summary>
    public void OnHomeScreen() => visited = true;

    protected override string? Check(double now)
    {
        if (!visited) return null;
        visited = false;
        return FindGrowth();
    }

    private string? FindGrowth()
    {
        var (before, fault) = (known, (string?)null);
        known = [];
        var components = world.FindComponents<Component>(includeInactive: true);
        foreach (var kind in components.GroupBy(static component => $"{component.GetType().Name} {component.Object.Path}"))
        {
            var count = kind.Count();
            var (last, times) = before.GetValueOrDefault(kind.Key, (count, 0));
            if (count != last) times = count > last ? times + 1 : 0;
            known[kind.Key] = (count, times);
            if (times >= MostIncreases) fault ??= $"the number of {kind.Key} grows from visit to visit: {count}";
        }
        return fault;
    }
}
