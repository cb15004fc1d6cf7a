namespace FumbleStar;

/// <summary>
/// State of screens that is kept until the program ends. For a choice that is only restored on the way back, override
/// <see cref="ScreenView.ChosenItem"/> instead.
/// </summary>
internal sealed class MenuMemory : Singleton<MenuMemory>
{
    public int StorePage; // index of the store's tab that opens when the user returns to the store
    public int ChosenPlay; // index of the play on the chalkboard
    public int LeaguePoints = int.MaxValue;
    public int TouchdownsInBox; // touchdowns that the touchdown box showed last; only newer ones are animated
    public int NextAdvert; // index of the next advert to show
    public SortMode BenchOrder = SortMode.Rating;
    public readonly Dictionary<int, SortMode> KitOrders = []; // sort orders of the kit screen, by tab
}
