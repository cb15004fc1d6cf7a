namespace FumbleStar;

/// <summary>The tables that ship with the game, as texts.</summary>
public sealed class LocalDataManager : Singleton<LocalDataManager>
{
    /// <summary>Tables whose rows carry a Timestamp, so that the server can send what is newer, in the order in which they are read.</summary>
    public static readonly IReadOnlyList<string> JSONDataTableNames =
    [
        "LeagueDifficultyProbabilities", "BehaviourSettings", "Player", "Play", "Boots", "Helmet", "Jersey", "Pants",
        "Level", "Team", "MiniGame", "Special", "XP", "Chest", "Emblem",
    ];

    /// <summary>Tables that the server replaces whole if it sends them at all. They are read after the others.</summary>
    public static readonly IReadOnlyList<string> UnversionedTableNames = ["EmblemVariant", "Kit", "League"];

    public bool enableServerProcessing = true;
    public int transactionTimeout = 15; // seconds

    /// <summary>The text of a built-in table; empty when the game has none of that name.</summary>
    public string GetJSONData(string table)
    {
        var path = $"JSONData/{table}";
        return Resources.Exists($"{path}.json") ? Resources.Text(path)! : "";
    }
}
