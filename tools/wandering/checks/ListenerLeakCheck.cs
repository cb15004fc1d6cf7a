using System.Reflection;

namespace Tools;

/// <summary>When the game is closed, no listener may be left on a static event.</summary>
public sealed class ListenerLeakCheck : GameCheck
{
    private static readonly FieldInfo[] listenerLists =
    [
        .. from assembly in new[] { typeof(World).Assembly, typeof(LevelController).Assembly, typeof(ListenerLeakCheck).Assembly }
           from type in assembly.GetTypes()
           where !type.ContainsGenericParameters
           from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
           where typeof(IListenerList).IsAssignableFrom(field.FieldType)
           select field,
    ];

    private readonly HashSet<string> known = [.. AllListeners]; // listeners that were already reported, or left by earlier runs

    /// <summary>An error message for each listener on a static event.</summary>
    private static IEnumerable<string> AllListeners =>
        from list in listenerLists
        from listener in ((IListenerList)list.GetValue(null)!).Actions
        select $"{listener.Method.DeclaringType}.{listener.Method.Name} still listens to {list.DeclaringType!.Name}.{list.Name}";

    protected override string? Check(double now) => AllListeners.FirstOrDefault(known.Add);
}
