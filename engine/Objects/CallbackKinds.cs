using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Frame, physics and contact callbacks. A component gets only those that its type overrides.</summary>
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

internal static class CallbackFinder
{
    private static readonly ConcurrentDictionary<Type, CallbackKinds> kindsByType = new();

    public static CallbackKinds FindCallbacks(Type type) => kindsByType.GetOrAdd(type, static type =>
        KindIfOverridden(type, "OnPhysicsStep", CallbackKinds.PhysicsStep) |
        KindIfOverridden(type, "OnFrame", CallbackKinds.Frame) |
        KindIfOverridden(type, "OnLateFrame", CallbackKinds.LateFrame) |
        KindIfOverridden(type, "OnContactBegin", CallbackKinds.ContactBegin, typeof(Contact)) |
        KindIfOverridden(type, "OnContactStay", CallbackKinds.ContactStay, typeof(Contact)) |
        KindIfOverridden(type, "OnContactEnd", CallbackKinds.ContactEnd, typeof(Contact)) |
        KindIfOverridden(type, "OnTriggerBegin", CallbackKinds.TriggerBegin, typeof(Collider)) |
        KindIfOverridden(type, "OnTriggerStay", CallbackKinds.TriggerStay, typeof(Collider)) |
        KindIfOverridden(type, "OnTriggerEnd", CallbackKinds.TriggerEnd, typeof(Collider)));

    private static CallbackKinds KindIfOverridden(Type type, string method, CallbackKinds kind, params Type[] parameters) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, parameters)!.DeclaringType == typeof(Component)
            ? CallbackKinds.None
            : kind;
}
