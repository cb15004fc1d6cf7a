namespace FumbleStar;

public sealed class Currency
{
    public int Id, UserId;
    public int Cash, Coins;
}

/// <summary>The user's level, and statistics of all matches.</summary>
public sealed class Stats
{
    public const int TouchdownsForPack = 15; // touchdowns that fill the touchdown box, which then opens as a pack

    public int Id, UserId;
    public int UserLevel, XP, PreviousLevelXP, NextLevelXP; // PreviousLevelXP: points at which this level begins; NextLevelXP: the next
    public int KOWins, HighScore;
    public int Touchdowns;
    public int TouchdownBoxCounter; // touchdowns that count towards the next touchdown pack
    public int FieldGoals;
    public int KOGames, LeagueGames, TournamentGames;
    public int LeaguePoints, LeagueWins, LeagueDraws, LeagueLosses, LeagueCleanSheets, LeagueWinStreak;
    public int PassYards, RushYards, Tackles, Interceptions;
    public int Form; // rises with wins and falls with defeats; the higher it is, the better the computer plays
    public bool MiniGameWaits; // true if the user can play a bonus kicking game
    public bool HasEverything; // true if packs can't contain any new items or useful cards

    /// <summary>Returns the progress from the user's level to the next, from 0 to 1. Always 1 at the last level.</summary>
    public float LevelProgress() => this is { UserLevel: > 0, NextLevelXP: 0 } ? 1
        : NextLevelXP > PreviousLevelXP ? Math.Clamp((XP - PreviousLevelXP) / (float)(NextLevelXP - PreviousLevelXP), 0, 1)
        : 0;
}

/// <summary>Score of the running match, as the server counts it.</summary>
public sealed class UserStatus
{
    public int Id, UserId;
    public int GameType, GameMode, Level;
    public int Touchdowns, FieldGoals, OpponentTouchdowns, OpponentFieldGoals;
    public int MatchPoints, PendingCash, PendingCoins;
}

/// <summary>The pay for the latest match. Each …Score is a count, and …Cash the pay for it.</summary>
public sealed class UserMatchStats
{
    public int PointsScore, PointsCash, PointsCoins;
    public int TouchdownsScore, TouchdownsCash;
    public int FieldGoalsScore, FieldGoalsCash;
    public int RushYardsScore, RushYardsCash;
    public int PassYardsScore, PassYardsCash;
    public int InterceptionsScore, InterceptionsCash;
    public int TacklesScore, TacklesCash;
    public int BonusScore, BonusCash, BonusCoins;
    // Parts of BonusCash: for the first win of the day, by double cash, for a league reward, and for a won pack that found no free slot.
    public int FirstWinCash, DoubledCash, MarkCash, SparePackCash;
    public int XP, Trophies, TotalCash;
}

/// <summary>The user's progress towards an achievement.</summary>
public sealed class UserAchievement
{
    public int GoalCondition; // value of enum Goal.Condition
    public int Value, Target; // how often the user has done what the achievement counts, and the next target
    public int Level; // number of targets reached
    public int PreviousTarget, PreviousLevel;
}

/// <summary>The user's progress towards one goal of the current challenge.</summary>
public sealed class UserGoal
{
    public int Id, UserId;
    public string GoalBundleShortCode = "";
    public int GoalBundleItemsId, GoalId, GoalType, GoalCondition;
    public int StartValue, CurrentValue, TargetValue;
    public int Completed; // 1 if the goal is reached
    public int Level;
    public string StartTime = "", EndTime = ""; // dates and times, UTC
    public int Progress, PreviousProgress; // percent; PreviousProgress is the value before the last change
    [JsonIgnore] public Goal? goal; // the catalogue's record, to which GoalId refers

    public Goal.Condition Condition => (Goal.Condition)GoalCondition;
    public bool Reached => Completed == 1;
}

/// <summary>The user's current challenge: several goals with one reward.</summary>
public sealed class UserGoalBundle
{
    public int Id, UserId;
    public string GoalBundleShortCode = "";
    public int GoalBundleType;
    public int GoalBundleLevel; // how many challenges the user has begun, including the current one
    public string StartTime = "", EndTime = "";
}
