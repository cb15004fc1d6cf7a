using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;

namespace Desktop;

/// <summary>
/// Compiles the game's methods in a background thread. Otherwise .NET compiles each one when it is first called, which delays the first
/// tackle, catch or touchdown.
/// </summary>
internal static class JitWarmup
{
    private const BindingFlags DeclaredMembers =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// Assemblies that are left out to save memory. Few methods of Raylib are used. The server has its own threads, so compiling its
    /// methods doesn't delay frames.
    /// </summary>
    private static readonly string[] leftOut = ["Raylib-cs", "Server", "Microsoft.Data.Sqlite"];

    /// <summary>Starts the compilation, which takes about a second of one processor core.</summary>
    public static void Prepare() =>
        new Thread(PrepareAll) { IsBackground = true, Priority = ThreadPriority.BelowNormal, Name = "First calls" }.Start();

    /// <summary>Compiles the game's own assemblies and packages. Those of .NET are precompiled.</summary>
    private static void PrepareAll()
    {
        try
        {
            foreach (var part in AppDomain.CurrentDomain.GetAssemblies())
            {
                if (part.IsDynamic || !part.Location.StartsWith(AppContext.BaseDirectory, StringComparison.Ordinal)) continue;
                if (leftOut.Contains(part.GetName().Name)) continue;
                foreach (var type in part.GetTypes())
                    if (!type.ContainsGenericParameters) Prepare(type);
            }
        }
        catch (Exception fault)
        {
            // The game works without this, but an unhandled exception in this thread would end it.
            EngineLog.Warning($"Some methods can't be compiled in advance. {fault.Message}");
        }
    }

    private static void Prepare(Type type)
    {
        foreach (var method in type.GetMembers(DeclaredMembers).OfType<MethodBase>())
        {
            if (method.IsAbstract || method.ContainsGenericParameters) continue;
            try
            {
                // Methods that are called through an interface are compiled only if their address has been requested.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
            catch (Exception fault) when (fault is PlatformNotSupportedException or DllNotFoundException or EntryPointNotFoundException)
            {
                // The method needs another operating system, and is never called on this one.
            }
        }
    }
}
