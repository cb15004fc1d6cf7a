namespace Engine;

/// <summary>The named layers by which sprites and canvases are sorted, from back to front. The game defines its own at the start.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    /// <summary>Highest possible number of a layer. The rearmost layer has the number 0.</summary>
    public const int Most = 2047;

    private static string[] names = [Default];

    /// <summary>Sets all layers, from the back to the front; <see cref="Default"/> must be among them.</summary>
    public static void Define(params string[] backToFront)
    {
        if (!backToFront.Contains(Default)) throw new ArgumentException($"The layer \"{Default}\" is missing.", nameof(backToFront));
        names = [.. backToFront];
    }

    public static string Name(int number) => (uint)number < (uint)names.Length ? names[number] : Default;

    /// <summary>
    /// Returns the number of a layer, counted from the back. For an unknown name, logs an error and returns the default layer.
    /// </summary>
    public static int Number(string name)
    {
        var number = Array.IndexOf(names, name);
        if (number >= 0) return number;
        EngineLog.Error($"There is no sorting layer \"{name}\".");
        return Array.IndexOf(names, Default);
    }
}
