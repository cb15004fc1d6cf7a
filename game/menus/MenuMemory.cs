namespace FumbleStar;

/// <summary>What screens remember of the last time that they were open, until the game ends.</summary>
internal sealed class MenuMemory : Singleton<MenuMemory>
{
    public int StorePage; // whoever comes back from what is in a bundle finds it again
    public int LeaguePoints = int.MaxValue;
    public int TouchdownsInBox; // that somebody has seen come in
    public int NextAdvert; // they take turns
    public SortMode BenchOrder = SortMode.Rating;
    public readonly Dictionary<int, SortMode> KitOrders = []; // by the tabs of the kit room
}
