namespace Engine;

/// <summary>The named layers that sprites and canvases are drawn in, from the back to the front. The game names its own at the start.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    /// <summary>Higher than the number of any layer.</summary>
    public const int Most = 2047;

    private static string[] names = [Default];

    /// <summary>Sets all layers, from the back to the front; <see cref="Default"/> must be among them.</summary>
    public static void Define(params string[] backToFront)
    {
        if (!backToFront.Contains(Default)) throw new ArgumentException($"The layer \"{Default}\" is missing.", nameof(backToFront));
        names = [.. backToFront];
    }

    public static string Name(int number) => (uint)number < (uint)names.Length ? names[number] : Default;

    /// <summary>The layer's place from the back. An unknown name is logged as an error, and gives the default layer.</summary>
    public static int Number(string name)
    {
        var number = Array.IndexOf(names, name);
        if (number >= 0) return number;
        EngineLog.Error($"There is no sorting layer \"{name}\".");
        return Array.IndexOf(names, Default);
    }
}
