namespace FumbleStar;

/// <summary>One of the leagues between which users are promoted and relegated.</summary>
public sealed class League
{
    public int Id;
    public int LeagueTier, LeagueSubTier; // no two leagues share both
    public int GroupId;
    public string ShortCode = "";
    public string NextLeagueShortCode = ""; // the league above
    public string LeagueName = "";
    public long StartTime, EndTime; // of the season, Unix seconds
    public int State;
    public int PromotionPositions, DemotionPositions; // number of members that are promoted or relegated
    public int TargetTrophies, MinimumTrophies;
    public string EmblemName = "", TrophyName = "";
    public int EntryRequirement; // league points
    public int CashReward, CoinReward;
    public string Level1 = "", Level2 = "", Level3 = ""; // its stadiums
    public string DraftPick1 = "", DraftPick2 = "", DraftPick3 = "", DraftPick4 = ""; // short codes of players offered at drafts
    public string AILevel = "";
    public string[] BundleRewards = [];

    public League Copy() => (League)MemberwiseClone();

    /// <summary>False for the first league, which has no seasons and no table.</summary>
    public bool HasSeasons => LeagueTier > 0;

    /// <summary>The league points at which users get rewards on the way to the next league, evenly spaced.</summary>
    public int[] GetRewardRequirements(int nextLeagueEntryRequirement, int sections)
    {
        if (sections <= 0) return [];
        var step = Math.Abs(nextLeagueEntryRequirement - EntryRequirement) / sections;
        return [.. Enumerable.Range(1, sections).Select(section => EntryRequirement + section * step)];
    }
}

/// <summary>A user in the same league group.</summary>
public sealed class LeagueGroupMember
{
    public int Id, UserId, LeagueId, LeagueTier, LeagueSubTier;
    public int Trophies, Wins, Draws, Losses, Rank;
    public int Team; // Id of the stock team that they play with; not every server tells it
    public string DisplayName = "", FirstName = "", SecondName = "", Flag = "";
}

/// <summary>What the ranks from StartRank to EndRank get at the end of a season.</summary>
public sealed class LeagueEndReward
{
    public int Id, LeagueTier, LeagueSubTier;
    public int StartRank, EndRank;
    public int CashReward, CoinReward;
    public int ChestReward, ChestRewardQuantity; // id and number of chests
}

/// <summary>How likely an opponent in a league plays at a certain level.</summary>
public sealed class LeagueDifficultyProbabilityEntry : IVersioned
{
    public int Id;
    public string LeagueShortCode = "";
    public long Timestamp;
    public int DifficultyLevel, ProbabilityWeight;

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}

/// <summary>The probabilities of all levels in a league.</summary>
public sealed class LeagueDifficultyProbabilities
{
    public string leagueShortcode = "";
    public DifficultyProbability[] difficultyProbabilities = [];
}

public sealed class DifficultyProbability
{
    public int difficultyLevel;
    public float probabilityWeight;
}
