namespace FumbleStar;

/// <summary>A league. Users are promoted to the next higher one, and relegated to the next lower one.</summary>
public sealed class League
{
    public const int GroupSize = 15; // teams in a league's table, including the user's
    public const int Milestones = 4; // rewards on the way from a league to the next one

    public int Id;
    public int LeagueTier, LeagueSubTier; // both together identify a league
    public int GroupId;
    public string ShortCode = "";
    public string NextLeagueShortCode = ""; // short code of the next higher league
    public string LeagueName = "";
    public long StartTime, EndTime; // beginning and end of the season, Unix seconds
    public int State;
    public int PromotionPositions, DemotionPositions; // numbers of group members that are promoted and relegated
    public int TargetTrophies, MinimumTrophies;
    public string EmblemName = "", TrophyName = "";
    public int EntryRequirement; // league points at which users are promoted to this league, whatever their rank
    public int CashReward, CoinReward;
    public string Level1 = "", Level2 = "", Level3 = ""; // short codes of the league's stadiums
    public string DraftPick1 = "", DraftPick2 = "", DraftPick3 = "", DraftPick4 = ""; // short codes of players whom drafts offer first
    public string AILevel = "";
    public string[] BundleRewards = [];

    public League Copy() => (League)MemberwiseClone();

    /// <summary>False for the lowest league, which has no seasons and no table.</summary>
    public bool HasSeasons => LeagueTier > 0;

    /// <summary>
    /// Returns the league points at which users get rewards on the way to the next league. The way is divided into equal sections, with a
    /// reward at the end of each.
    /// </summary>
    public int[] GetRewardRequirements(int nextLeagueEntryRequirement, int sections)
    {
        if (sections <= 0) return [];
        var step = Math.Abs(nextLeagueEntryRequirement - EntryRequirement) / sections;
        return [.. Enumerable.Range(1, sections).Select(section => EntryRequirement + section * step)];
    }
}

/// <summary>Row in the table of the user's league group.</summary>
public sealed class LeagueGroupMember
{
    public int Id, UserId, LeagueId, LeagueTier, LeagueSubTier;
    public int Trophies, Wins, Draws, Losses, Rank;
    public int Team; // Id of the member's stock team; 0 if the server doesn't send it
    public string DisplayName = "", FirstName = "", SecondName = "", Flag = "";
}

/// <summary>Reward for the ranks from StartRank to EndRank at the end of a season.</summary>
public sealed class LeagueEndReward
{
    public int Id, LeagueTier, LeagueSubTier;
    public int StartRank, EndRank;
    public int CashReward, CoinReward;
    public int ChestReward, ChestRewardQuantity; // Id and number of packs
}

/// <summary>How often the computer plays at one difficulty level in a league, relative to its other levels.</summary>
public sealed class LeagueDifficultyProbabilityEntry : IVersioned
{
    public int Id;
    public string LeagueShortCode = "";
    public long Timestamp;
    public int DifficultyLevel, ProbabilityWeight;

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}

/// <summary>How often the computer plays at each difficulty level in a league.</summary>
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
