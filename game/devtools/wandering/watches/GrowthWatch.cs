using System.Reflection;

namespace FumbleStar;

/// <summary>Nothing grows from one visit to the menu's first page to the next, and nobody who has gone still listens.</summary>
public sealed class GrowthWatch(World world) : Watch
{
    private const int Visits = 12; // in a row at which there was more

    private static readonly FieldInfo[] events =
    [
        .. from type in typeof(GrowthWatch).Assembly.GetTypes().Concat(typeof(World).Assembly.GetTypes())
           where !type.ContainsGenericParameters
           from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
           where typeof(Delegate).IsAssignableFrom(field.FieldType) && !field.Name.Contains('<')
           select field,
    ];

    private readonly Dictionary<string, (int Count, int Grown)> known = [];
    private bool visited;

    /// <summary>He is at home, and nothing moves there any more.</summary>
    public void Visit() => visited = true;

    protected override string? Look(double now)
    {
        if (!visited) return null;
        visited = false;
        return Ghost() ?? Grown();
    }

    private static string? Ghost()
    {
        foreach (var field in events)
            foreach (var listener in (field.GetValue(null) as Delegate)?.GetInvocationList() ?? [])
                if (listener.Target is Component { Destroyed: true } gone) return $"{gone.GetType().Name}.{listener.Method.Name} has gone, and still hears {field.DeclaringType!.Name}.{field.Name}";
        return null;
    }

    private string? Grown()
    {
        string? grown = null;
        foreach (var kind in world.FindComponents<Component>(includeInactive: true).GroupBy(static component => $"{component.GetType().Name} {component.Object.Name}"))
        {
            var (before, times) = known.GetValueOrDefault(kind.Key);
            var count = kind.Count();
            known[kind.Key] = (count, times = count > before && before > 0 ? times + 1 : 0);
            if (times >= Visits) grown ??= $"there is more and more of {kind.Key}: {count}, such as {kind.Last().Object.Path}";
        }
        return grown;
    }
}
