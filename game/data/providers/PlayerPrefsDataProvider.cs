namespace FumbleStar;

/// <summary>
/// Stores the active team and some items in the preferences. The game doesn't use this back-end, because it handles no requests.
/// </summary>
public sealed class PlayerPrefsDataProvider : DataProvider
{
    public const string USERACTIVETEAM_KEY = "UserActiveTeam";
    public const string PLAYERS_KEY = "Players";
    public const string HELMETS_KEY = "Helmets";

    public GameType CurrentGameType;
    public int Team1Score, Team2Score; // number of scores, not points

    public readonly Listeners<int, int> OnScoreReceived = new();
    public readonly Listeners<int> OnActiveTeamIndexReceived = new();

    protected override void OnStart()
    {
        base.OnStart();
        IsAvailable = true;
    }

    public void PlayerScored(PlayerController player)
    {
        if (player.isPlayer1) Team1Score++;
        else Team2Score++;
        OnScoreReceived.Invoke(Team1Score, Team2Score);
    }

    public void ChangeActiveTeam(int activeTeam)
    {
        LocalStore.Preferences.SetInt(USERACTIVETEAM_KEY, activeTeam);
        LocalStore.Preferences.Flush();
        OnActiveTeamIndexReceived.Invoke(activeTeam);
    }

    /// <summary>Loads players and helmets from the preferences. Tables that were never saved stay as they are.</summary>
    public void LoadItemCollection()
    {
        var items = ItemCollection.Instance;
        items.Players = Load(PLAYERS_KEY, items.Players);
        items.Helmets = Load(HELMETS_KEY, items.Helmets);

        static T[] Load<T>(string key, T[] held) =>
            LocalStore.Preferences.GetString(key) is { Length: > 0 } text ? JsonRecords.Read<T[]>(text) : held;
    }

    public void SaveItemCollection()
    {
        LocalStore.Preferences.SetString(PLAYERS_KEY, JsonRecords.Write(ItemCollection.Instance.Players));
        LocalStore.Preferences.SetString(HELMETS_KEY, JsonRecords.Write(ItemCollection.Instance.Helmets));
    }
}
