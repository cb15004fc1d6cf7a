namespace FumbleStar;

/// <summary>Server environment that this build of the game uses, such as staging.</summary>
public sealed class BuildSettings : Component
{
    public enum ServerTarget { Undefined = 0, Development = 1, Staging = 2, Production = 3 }

    public const string ScriptingDefineSymbolForDevelopment = "DEBUGGING";
    public const string ScriptingDefineSymbolForStaging = "";
    public const string ScriptingDefineSymbolForProduction = "RELEASE";

    public ServerTarget serverTarget;

    /// <summary>
    /// Server environment that the scene sets. If the scene sets none, this is development in a Debug build, otherwise production.
    /// </summary>
    public static ServerTarget Target
    {
        get
        {
            if (World.Current.FindComponent<BuildSettings>() is { serverTarget: not ServerTarget.Undefined and var target }) return target;
            return IsDevelopment ? ServerTarget.Development : ServerTarget.Production;
        }
    }

    /// <summary>True for Debug builds, which have the debug panel. "dotnet run --project desktop -c Debug" starts one.</summary>
    public static bool IsDevelopment =>
#if DEBUG
        true;
#else
        false;
#endif
}
