namespace Engine;

/// <summary>Components that get the same callback, in the order in which they were enabled.</summary>
internal sealed class CallbackList
{
    private readonly List<(Component Component, int Life)> entries = [];

    public void Add(Component component) => entries.Add((component, component.EnableCount));

    /// <summary>
    /// Calls all components, starting at index <paramref name="from"/>, and removes disabled ones. Components that are added during the
    /// calls aren't called.
    /// </summary>
    /// <returns>The index of the first component that was added during the calls.</returns>
    public int Run(Action<Component> call, int from = 0)
    {
        var count = entries.Count;
        var kept = from;
        for (var i = from; i < count; i++)
        {
            var entry = entries[i];
            if (IsLive(entry)) call(entry.Component);
            if (IsLive(entry)) entries[kept++] = entry;
        }
        entries.RemoveRange(kept, count - kept);
        return kept;
    }

    /// <summary>True if the component hasn't been disabled since it was added to the list.</summary>
    public static bool IsLive((Component Component, int Life) entry) =>
        entry.Component.IsLive && !entry.Component.Destroyed && entry.Component.EnableCount == entry.Life;
}
