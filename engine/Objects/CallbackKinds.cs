using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which of the frequent callbacks a component type overrides, so that the others are never called.</summary>
[Flags]
internal enum CallbackKinds
{
    None = 0,
    PhysicsStep = 1,
    Frame = 2,
    LateFrame = 4,
    ContactBegin = 8,
    ContactStay = 16,
    ContactEnd = 32,
    TriggerBegin = 64,
    TriggerStay = 128,
    TriggerEnd = 256,
    AnyContact = ContactBegin | ContactStay | ContactEnd,
    AnyTrigger = TriggerBegin | TriggerStay | TriggerEnd,
    AnyEnd = ContactEnd | TriggerEnd,
}

internal static class CallbackKindsOf
{
    private static readonly ConcurrentDictionary<Type, CallbackKinds> known = new();

    public static CallbackKinds Type(Type type) => known.GetOrAdd(type, static type =>
        Kind(type, "OnPhysicsStep", CallbackKinds.PhysicsStep) |
        Kind(type, "OnFrame", CallbackKinds.Frame) |
        Kind(type, "OnLateFrame", CallbackKinds.LateFrame) |
        Kind(type, "OnContactBegin", CallbackKinds.ContactBegin, typeof(Contact)) |
        Kind(type, "OnContactStay", CallbackKinds.ContactStay, typeof(Contact)) |
        Kind(type, "OnContactEnd", CallbackKinds.ContactEnd, typeof(Contact)) |
        Kind(type, "OnTriggerBegin", CallbackKinds.TriggerBegin, typeof(Collider)) |
        Kind(type, "OnTriggerStay", CallbackKinds.TriggerStay, typeof(Collider)) |
        Kind(type, "OnTriggerEnd", CallbackKinds.TriggerEnd, typeof(Collider)));

    private static CallbackKinds Kind(Type type, string method, CallbackKinds kind, params Type[] parameters) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, parameters)!.DeclaringType == typeof(Component)
            ? CallbackKinds.None
            : kind;
}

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
