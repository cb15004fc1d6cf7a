namespace FumbleStar;

/// <summary>What things are called.</summary>
public static class ItemNames
{
    /// <summary>"Fringe", "Yak": beside a picture, or where the kind is told. All emblems have the same second name.</summary>
    public static string ShortName(this Item item) => item is Emblem or Level ? item.FirstName : item.SecondName;

    /// <summary>"Fringe Helmet", "Yak Emblem": where nothing else tells of which kind they are.</summary>
    public static string Called(this Item item) => item switch
    {
        Player or Team => $"{item.FirstName} {item.SecondName}",
        Level => item.FirstName,
        Emblem => $"{item.FirstName} Emblem",
        _ => $"{item.SecondName} {item.GetType().Name}",
    };
}
