using FumbleStar;

namespace Desktop;

/// <summary>The options that say what the next match shall be.</summary>
public static class MatchOptions
{
    public static readonly IReadOnlyList<Option> All =
    [
        new("teams", "A,B", "two short codes: who plays the next match"),
        new("level", "NAME", "the short code of its stadium"),
        new("type", "TYPE", "such as Offline, Tournament or LocalMultiplayer"),
        new("time", "NAME", "its time of day: Default, Daytime, Evening or Night"),
        new("weather", "NAME", "its weather: Clear, Rainy or Snowy"),
        new("crowd", "PERCENT", "how full the stadium is"),
    ];

    /// <summary>Orders the match. The catalogue must have been read.</summary>
    public static void Order(Arguments arguments)
    {
        MatchOrder.Place(arguments.Text("teams"), arguments.Text("level"), arguments.Text("type"));
        MatchOrder.PlaceStadium(arguments.Text("time"), arguments.Text("weather"), arguments.Whole("crowd"));
    }
}
