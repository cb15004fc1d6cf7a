namespace Tools;

/// <summary>Sample data: a cup with two games won, a championship in its fifth stage, and a high score for each stadium.</summary>
internal static class CupSample
{
    public static void Add(User user)
    {
        var items = ItemCollection.Instance;
        user.Stats!.KOWins = 23;
        user.Stats.HighScore = 9;
        user.TournamentStatus = new UserTournaments { ActiveBowl = 2, ActiveBowlWins = 2 };
        user.Championships =
        [
            new UserChampionship { Id = 1, ChampionshipId = 1, Completed = true },
            new UserChampionship { Id = 2, ChampionshipId = 2, Completed = true },
            new UserChampionship { Id = 3, ChampionshipId = 3, Active = true, CurrentStage = 4, Lives = 3, RemainingTime = 90 },
        ];
        items.ChampionshipRewards =
        [
            new ChampionshipReward
            {
                ChampionshipId = 3, UserChampionshipId = 3, StageIndex = 6,
                RewardType = (int)Kind.Helmet, RewardId = 5, RewardQuantity = 1,
            },
        ];
        items.LeaderboardArcadeLevelHighScores = [.. items.Levels.Select(static level =>
            new LeaderboardArcadeLevelTable { LevelId = level.Id, LevelShortCode = level.ShortCode, ScoreHigh = 30 - level.Id })];
    }

    /// <summary>Shows the arcade with half of its stadiums locked, and one that has just been unlocked.</summary>
    public static void ShowArcade()
    {
        CurrentUser.Instance.user!.Stats!.UserLevel = 5;
        LocalStore.Preferences.SetInt(LevelSelectController.SeenKey, 4);
        MiniMenuController.instance!.Open<ArcadeMenuController>();
    }
}
