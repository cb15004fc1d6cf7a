using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;

namespace Desktop;

/// <summary>
/// .NET compiles a method when it is first called, and so the first tackle, the first catch and the first touchdown would
/// each halt the game for a moment. This compiles them all beforehand, beside the game.
/// </summary>
internal static class FirstCalls
{
    private const BindingFlags AllOfItsOwn =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Raylib's methods are mere doors, of which a few are used; the office has threads of its own. Compiled, they only take memory.</summary>
    private static readonly string[] unhurried = ["Raylib-cs", "Office", "Microsoft.Data.Sqlite"];

    /// <summary>Takes about a second of one processor core.</summary>
    public static void Prepare() =>
        new Thread(PrepareAll) { IsBackground = true, Priority = ThreadPriority.BelowNormal, Name = "First calls" }.Start();

    /// <summary>All of the game and of the packages that it has brought along; .NET's own methods come compiled.</summary>
    private static void PrepareAll()
    {
        try
        {
            foreach (var part in AppDomain.CurrentDomain.GetAssemblies())
                if (!part.IsDynamic && part.Location.StartsWith(AppContext.BaseDirectory, StringComparison.Ordinal) && !unhurried.Contains(part.GetName().Name))
                    foreach (var type in part.GetTypes())
                        if (!type.ContainsGenericParameters) Prepare(type);
        }
        catch (Exception fault)
        {
            // The game can do without; a fault that left this thread would end it.
            EngineLog.Warning($"Some methods are compiled only when they are called. {fault.Message}");
        }
    }

    private static void Prepare(Type type)
    {
        foreach (var method in type.GetMembers(AllOfItsOwn).OfType<MethodBase>())
        {
            if (method.IsAbstract || method.ContainsGenericParameters) continue;
            try
            {
                // Without an address, methods that are called through an interface stay as they are.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
            catch (Exception fault) when (fault is PlatformNotSupportedException or DllNotFoundException or EntryPointNotFoundException)
            {
                // It is meant for another system, and nobody will call it here.
            }
        }
    }
}
