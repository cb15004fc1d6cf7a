namespace Engine;

/// <summary>Components that want one kind of callback, in the order in which they were enabled.</summary>
internal sealed class CallbackList
{
    private readonly List<(Component Component, int Life)> entries = [];

    public void Add(Component component) => entries.Add((component, component.Life));

    /// <summary>Calls everybody who was in the list at the beginning, and forgets who has been disabled since.</summary>
    public void Run(Action<Component> call)
    {
        var count = entries.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var entry = entries[i];
            if (IsLive(entry)) call(entry.Component);
            if (IsLive(entry)) entries[kept++] = entry;
        }
        entries.RemoveRange(kept, count - kept);
    }

    /// <summary>Whether the component is still in the life in which it was listed.</summary>
    public static bool IsLive((Component Component, int Life) entry) =>
        entry.Component.Live && !entry.Component.Destroyed && entry.Component.Life == entry.Life;
}
