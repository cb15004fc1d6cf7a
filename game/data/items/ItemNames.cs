namespace FumbleStar;

/// <summary>What things are called where nothing else tells of which kind they are.</summary>
public static class ItemNames
{
    /// <summary>"Fringe Helmet", "Yak Emblem".</summary>
    public static string Called(this Item item) => item switch
    {
        Player or Team => $"{item.FirstName} {item.SecondName}",
        Level => item.FirstName,
        Emblem => $"{item.FirstName} Emblem",
        _ => $"{item.SecondName} {item.GetType().Name}",
    };
}
