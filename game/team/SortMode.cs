namespace FumbleStar;

/// <summary>In what order things hang, or players sit.</summary>
public enum SortMode { Rating = 0, New = 1, Alphabetical = 2, Owned = 3, Rarity = 4 }

public static class SortModes
{
    public static string Label(this SortMode mode) => mode == SortMode.Alphabetical ? "A-Z" : $"{mode}".ToUpperInvariant();

    /// <summary>The one after this in a circle of several.</summary>
    public static SortMode Next(this SortMode mode, params SortMode[] circle) => circle[(Array.IndexOf(circle, mode) + 1) % circle.Length];
}
