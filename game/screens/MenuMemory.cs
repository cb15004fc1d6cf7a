namespace FumbleStar;

/// <summary>State that screens restore when the user returns to them. Kept until the program ends.</summary>
internal sealed class MenuMemory : Singleton<MenuMemory>
{
    public int StorePage; // index of the store's tab that opens when the user returns to the store
    public int? ChosenCup; // index of the cup that is chosen when the user returns from the store; null for the next one to win
    public int ChosenPlay; // index of the play on the chalkboard
    public int LeaguePoints = int.MaxValue;
    public int TouchdownsInBox; // touchdowns that the touchdown box showed last; only newer ones are animated
    public int NextAdvert; // index of the next advert to show
    public SortMode BenchOrder = SortMode.Rating;
    public int KitTab; // index of the kit screen's tab that opens when the user returns to this screen
    public readonly Dictionary<int, SortMode> KitOrders = []; // sort orders of the kit screen, by tab
}
