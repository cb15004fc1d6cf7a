namespace FumbleStar;

/// <summary>What things and teams are called.</summary>
public static class ItemNames
{
    extension(User user)
    {
        /// <summary>Under which all teams of the user play.</summary>
        public string TeamName => $"{user.FirstName} {user.SecondName}";
    }

    extension(Opponent opponent)
    {
        public string TeamName => $"{opponent.FirstName} {opponent.SecondName}";
    }

    /// <summary>"Waldo Waffle", "Midnight Owls". Some have only one name.</summary>
    public static string FullName(this Item item) => $"{item.FirstName} {item.SecondName}".Trim();

    /// <summary>"Fringe", "Yak": beside a picture, or where the kind is told. All emblems have the same second name.</summary>
    public static string ShortName(this Item item) => item is Emblem or Level ? item.FirstName : item.SecondName;

    /// <summary>"Fringe Helmet", "Yak Emblem": where nothing else tells of which kind they are.</summary>
    public static string Called(this Item item) => item switch
    {
        Player or Team => item.FullName(),
        Level => item.FirstName,
        Emblem => $"{item.FirstName} Emblem",
        _ => $"{item.SecondName} {item.GetType().Name}",
    };
}
