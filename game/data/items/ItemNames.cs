namespace FumbleStar;

/// <summary>Names of items and teams.</summary>
public static class ItemNames
{
    extension(User user)
    {
        /// <summary>Name under which the user's active team plays.</summary>
        public string TeamName => $"{user.FirstName} {user.SecondName}";
    }

    extension(Opponent opponent)
    {
        public string TeamName => $"{opponent.FirstName} {opponent.SecondName}";
    }

    /// <summary>Full name, such as "Waldo Waffle" or "Midnight Owls". Some items have only one name.</summary>
    public static string FullName(this Item item) => $"{item.FirstName} {item.SecondName}".Trim();

    /// <summary>
    /// Short name, such as "Fringe" for a helmet or "Yak" for an emblem. Used where a picture or another text shows the kind of item.
    /// </summary>
    public static string ShortName(this Item item) => item is Emblem or Level ? item.FirstName : item.SecondName;

    /// <summary>
    /// Name with the kind of item, such as "Fringe Helmet" or "Yak Emblem". Players, teams and stadiums have only their name.
    /// </summary>
    public static string NameWithKind(this Item item) => item switch
    {
        Player or Team => item.FullName(),
        Level => item.FirstName,
        Emblem => $"{item.FirstName} Emblem",
        _ => $"{item.SecondName} {item.GetType().Name}",
    };
}
