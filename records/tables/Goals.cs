namespace FumbleStar;

/// <summary>A goal of a challenge: a number of touchdowns, for example.</summary>
public sealed class Goal
{
    public enum GoalType { Achievement = 0, SingleGoal = 1, Timed = 2, Social = 3, Events = 4, Unlock = 5, Challenge = 6 }

    public enum GoalDisplay { Menu = 0, OnCompletion = 1, EndOfMatch = 2, AllProgress = 3 }

    /// <summary>The event or result that a goal counts.</summary>
    public enum Condition
    {
        Touchdowns = 1,
        FieldGoals = 2,
        RushYards = 3,
        PassYards = 4,
        Tackles = 5,
        Interceptions = 6,
        TouchdownsInAGame = 7,

        KOWins = 11,
        KOHighScore = 12,

        LeaguePoints = 21,
        LeagueWins = 22,
        ReachLeague = 23,
        DefeatTeamScore = 24,
        LeagueWinStreak = 25,
        LeagueCleanSheets = 26,

        TrainPlayers = 31,
        ReachTeamScore = 32,
        UpgradeTeamLevel = 33,
        ReachLevel = 34,
        GainXP = 35,

        UnlockPlayer = 41,
        UnlockLevel = 42,
        UnlockItem = 43,
        UnlockTeam = 44,

        LoginDays = 51,
        PlayLeagueGames = 52,
        PlayArcadeGames = 53,
        PlayTournamentGames = 54,
        WinTournament = 55,
        OpenDailyGiftBox = 56,
        OpenTDBox = 57,
    }

    public int Id;
    public int Type; // value of enum GoalType
    public int Display; // value of enum GoalDisplay
    public string Description = "";
    public int GoalCondition; // value of enum Condition
    public string TargetList = "", GoalTimes = "", RewardList = "";
    public int ConditionType, ConditionValue; // ConditionType equals GoalCondition; ConditionValue is the count that completes the goal
    public bool LessThan;
    public int RewardBundleId;
}

/// <summary>A challenge: several goals with a time limit, and a reward for reaching all of them.</summary>
public sealed class GoalBundle
{
    public int Id, GoalBundleLevel;
    public string ShortCode = "";
    public int GoalType, TimeHours, TimeMinutes, Cash, Coins;
    public string RewardBundleShortCode = "";
}

/// <summary>One goal of a challenge.</summary>
public sealed class GoalBundleItem
{
    public int Id, GoalBundleId;
    public string GoalBundleShortCode = "";
    public int Type;
    public int GoalCondition; // value of enum Goal.Condition
    public int Target, Cash, Coins;
    public string Description = "";
}

/// <summary>An achievement: a goal with several targets, one after another.</summary>
public sealed class Achievement
{
    public int Id;
    public int GoalCondition; // value of enum Goal.Condition
    public string Description = "";
    public string TargetList = "", RewardList = ""; // comma-separated numbers, one for each target
    public string[] TargetArray = [], RewardArray = []; // TargetList and RewardList, split at the commas
}
