namespace FumbleStar;

/// <summary>Order of the items on the kit screen, or of the players on the bench.</summary>
public enum SortMode { Rating = 0, New = 1, Alphabetical = 2, Owned = 3, Rarity = 4 }

public static class SortModes
{
    public static string Label(this SortMode mode) => mode == SortMode.Alphabetical ? "A-Z" : $"{mode}".ToUpperInvariant();

    /// <summary>Returns the mode after this one in a list; after the last comes the first.</summary>
    public static SortMode Next(this SortMode mode, params SortMode[] circle) => circle[(Array.IndexOf(circle, mode) + 1) % circle.Length];
}
