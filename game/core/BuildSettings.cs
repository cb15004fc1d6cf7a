namespace FumbleStar;

/// <summary>Which server this build of the game is for.</summary>
public sealed class BuildSettings : Component
{
    public enum ServerTarget { Undefined = 0, Development = 1, Staging = 2, Production = 3 }

    public const string ScriptingDefineSymbolForDevelopment = "DEBUGGING";
    public const string ScriptingDefineSymbolForStaging = "";
    public const string ScriptingDefineSymbolForProduction = "RELEASE";

    public ServerTarget serverTarget;

    /// <summary>What a scene says, or else how the game was built.</summary>
    public static ServerTarget Target =>
        World.Current.FindComponent<BuildSettings>() is { serverTarget: not ServerTarget.Undefined and var target } ? target : IsDevelopment ? ServerTarget.Development : ServerTarget.Production;

    /// <summary>Built for those who make the game, whose wishes are then granted: "dotnet run --project desktop -c Debug".</summary>
    public static bool IsDevelopment =>
#if DEBUG
        true;
#else
        false;
#endif
}
