namespace FumbleStar;

/// <summary>
/// Base of all records of the user's actions. They are sent to the developers if the user allows it. They contain neither the user's name
/// nor an identifier of the machine.
/// </summary>
public abstract record TelemetryRecord
{
    public string Event { get; set; }
    public long Time { get; set; }        // Unix seconds
    public string Session { get; set; } = ""; // id of this run of the game
    public string Match { get; set; } = "";   // id of the match; empty in the menu

    protected TelemetryRecord() => Event = GetType().Name.Replace("Record", "");
}

public sealed record SessionStartRecord : TelemetryRecord;

public sealed record SessionEndRecord(int Seconds) : TelemetryRecord;

/// <param name="Seconds">Seconds from the start of the game until the server has sent the user's data.</param>
public sealed record StartUpRecord(float Seconds) : TelemetryRecord;

/// <param name="Stage">Progress of a new user, up to <see cref="User.IntroductionDone"/>.</param>
public sealed record TutorialRecord(int Stage) : TelemetryRecord;

/// <param name="Type">Name of a <see cref="GameType"/>.</param>
public sealed record MatchStartRecord(string Type, int Level) : TelemetryRecord;

/// <param name="Winner">Name of a <see cref="WinningTeam"/>.</param>
public sealed record MatchEndRecord(
    string Winner, int Touchdowns, int OpponentTouchdowns, int FieldGoals, int OpponentFieldGoals) : TelemetryRecord;

public sealed record MatchAbortRecord : TelemetryRecord;

/// <summary>An item that the user has received.</summary>
public sealed record ItemFlowRecord(string Source, string Kind, string Item, int Quantity) : TelemetryRecord;

/// <param name="Action">"instant" for a pack that opens at once, "skip_timer" for one whose waiting time was skipped for a price.</param>
/// <param name="Pack">Id of the pack; 0 if it is unknown.</param>
/// <param name="Items">Contents of the pack, such as "Jersey tundra-jersey x1".</param>
public sealed record PackRecord(string Action, string Source, int Pack = 0, string[]? Items = null) : TelemetryRecord;

/// <summary>A purchase for cash or coins.</summary>
public sealed record PurchaseRecord(string Name, string Kind, string Item, int Quantity, int Price, string Currency) : TelemetryRecord;

/// <summary>A change of the user's balance, and the new balance.</summary>
public sealed record CurrencyRecord(int CashChange, int CoinChange, int Cash, int Coins) : TelemetryRecord;

public sealed record DailyGiftRecord(int Day) : TelemetryRecord;

/// <param name="Status">Name of a <see cref="LeagueResultResult"/>.</param>
public sealed record LeaderboardRecord(string Type, string League, string Status, int Rank, int Trophies) : TelemetryRecord;

public sealed record ChallengeRecord(string Challenge, int Level) : TelemetryRecord;

/// <param name="Context">"question" for the popup, or "settings".</param>
/// <param name="Step">"click", or "impression" if the user pressed nothing.</param>
public sealed record ConsentRecord(string Result, string Context, string Step) : TelemetryRecord;
