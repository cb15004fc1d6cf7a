namespace FumbleStar;

/// <summary>The tables that ship with the game, as texts.</summary>
public sealed class LocalDataManager : Singleton<LocalDataManager>
{
    public bool enableServerProcessing = true;
    public int transactionTimeout = 15; // seconds

    /// <summary>The text of a built-in table; empty when the game has none of that name.</summary>
    public string GetJSONData(string table) => BuiltInTable.TextOf(table);
}
