namespace FumbleStar;

/// <summary>
/// Something that the makers learn of somebody who allows it. All that they ever learn stands in this file: nobody's name, and nothing of his machine.
/// </summary>
public abstract record TelemetryRecord
{
    public string Event { get; set; }
    public long Time { get; set; }        // Unix seconds
    public string Session { get; set; } = ""; // from a start of the game to its end
    public string Match { get; set; } = "";   // empty in the menu

    protected TelemetryRecord() => Event = GetType().Name.Replace("Record", "");
}

public sealed record SessionStartRecord : TelemetryRecord;

public sealed record SessionEndRecord(int Seconds) : TelemetryRecord;

/// <param name="Seconds">Until the user was known.</param>
public sealed record StartUpRecord(float Seconds) : TelemetryRecord;

/// <param name="Stage">How far a newcomer has come, up to <see cref="User.KnowsTheGame"/>.</param>
public sealed record TutorialRecord(int Stage) : TelemetryRecord;

/// <param name="Type">A <see cref="GameType"/>.</param>
public sealed record MatchStartRecord(string Type, int Level) : TelemetryRecord;

/// <param name="Winner">A <see cref="WinningTeam"/>.</param>
public sealed record MatchEndRecord(string Winner, int Touchdowns, int OpponentTouchdowns, int FieldGoals, int OpponentFieldGoals) : TelemetryRecord;

public sealed record MatchAbortRecord : TelemetryRecord;

/// <summary>The user has got something.</summary>
public sealed record ItemFlowRecord(string Source, string Kind, string Item, int Quantity) : TelemetryRecord;

/// <param name="Action">"instant" or "skip_timer".</param>
/// <param name="Pack">A Chest's Id.</param>
/// <param name="Items">What was in it, as "Jersey tundra-jersey x1".</param>
public sealed record PackRecord(string Action, string Source, int Pack = 0, string[]? Items = null) : TelemetryRecord;

/// <summary>Something was bought for the game's own money.</summary>
public sealed record PurchaseRecord(string Name, string Kind, string Item, int Quantity, int Price, string Currency) : TelemetryRecord;

/// <summary>What has come or gone, and what there is now.</summary>
public sealed record CurrencyRecord(int CashChange, int CoinChange, int Cash, int Coins) : TelemetryRecord;

public sealed record DailyGiftRecord(int Day) : TelemetryRecord;

/// <param name="Status">A <see cref="LeagueResultResult"/>.</param>
public sealed record LeaderboardRecord(string Type, string League, string Status, int Rank, int Trophies) : TelemetryRecord;

public sealed record ChallengeRecord(string Challenge, int Level) : TelemetryRecord;

/// <param name="Context">Where it was asked.</param>
/// <param name="Step">"click", or "impression" for what was only shown.</param>
public sealed record ConsentRecord(string Result, string Context, string Step) : TelemetryRecord;
