namespace FumbleStar;

/// <summary>What screens remember between two visits, until the program ends.</summary>
internal sealed class MenuMemory : Singleton<MenuMemory>
{
    public int StorePage; // restored when the user returns from a bundle's contents
    public int LeaguePoints = int.MaxValue;
    public int TouchdownsInBox; // number that the user has already seen
    public int NextAdvert; // index of the next advert to show
    public SortMode BenchOrder = SortMode.Rating;
    public readonly Dictionary<int, SortMode> KitOrders = []; // by the tabs of the kit room
}
