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
    /// Short name, such as "Fringe" or "Yak", for use beside a picture or the kind. All emblems have the same second name.
    /// </summary>
    public static string ShortName(this Item item) => item is Emblem or Level ? item.FirstName : item.SecondName;

    /// <summary>Name with the kind, such as "Fringe Helmet" or "Yak Emblem", where nothing else shows the kind.</summary>
    public static string NameWithKind(this Item item) => item switch
    {
        Player or Team => item.FullName(),
        Level => item.FirstName,
        Emblem => $"{item.FirstName} Emblem",
        _ => $"{item.SecondName} {item.GetType().Name}",
    };
}
