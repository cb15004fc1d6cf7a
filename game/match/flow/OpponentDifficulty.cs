namespace FumbleStar;

/// <summary>
/// How good the opponent is: chosen before the match, easier for somebody who has never played, and moved a little while one
/// side leads clearly. Levels are places in the match's list of behaviour settings.
/// </summary>
internal sealed class OpponentDifficulty(GameplayController match)
{
    private const float FirstMatchTime = 240; // seconds, with all celebrations

    private AdaptiveDifficulty rules = new();
    private int startingLevel;
    private bool easing; // the first game's own settings still apply
    private float gentleTime; // seconds of the match, as long as they do
    private float sinceAdjustment, nextAdjustment;

    private LevelSettings Settings => match.levelSetting;
    private int HighestLevel => Math.Max(0, match.behaviourSettings.Length - 1);

    // --- Before the match ---

    public void Choose()
    {
        var (items, store) = (ItemCollection.Instance, GameSettings.Instance);
        if (items.BehaviourSettings.Length > 0) match.behaviourSettings = items.BehaviourSettings;
        rules = items.AdaptiveDifficulty ?? UsualRules(items.gameplayConfiguration);
        match.friendlyDifficultyLevel = store.Ints.GetValueOrDefault(FS2Settings.FRIENDLY_DIFFICULTY_LEVEL_KEY, Settings.defaultFriendlyDifficultyLevel);
        easing = false;
        var first = match.firstGameBehaviourSettings is null && match.firstGame ? FirstOpponent() : null;
        gentleTime = first is null ? match.firstGameBehaviourTime : FirstMatchTime;
        if (first is not null) match.Object.GetOrAddComponent<BeginnersLuck>();
        startingLevel = match.enemyDifficultyLevel =
            match.overrideDifficultyLevel ? match.overrideDifficultyLevelIndex
            : store.Ints.TryGetValue(FS2Settings.ENEMY_DIFFICULTY_LEVEL_KEY, out var wanted) ? wanted
            : match.firstGame && (first ?? match.firstGameBehaviourSettings) is { } gentle ? BeginGently(gentle)
            : match.GameType is GameType.League or GameType.Championship ? DrawForLeague()
            : Settings.defaultKnockoutStartDifficultyLevel;
        (sinceAdjustment, nextAdjustment) = (0, DrawAdjustmentTime());
    }

    /// <summary>How the opponent adapts where the catalogue does not say more.</summary>
    private static AdaptiveDifficulty UsualRules(GameplayConfiguration? configuration) => new()
    {
        Enabled = configuration?.AdaptiveDifficulty ?? true,
        Cutoff1ScoreDifference = configuration?.AdaptiveDifficultyScoreDifference ?? 12,
        Cutoff1Adjustment = 1,
        AdjustOnRestart = true,
        AdjustMinTime = 15,
        AdjustMaxTime = 30,
        MaxChangePerGame = 3,
    };

    /// <summary>Newcomers meet the easiest level, made easier. Null for all others.</summary>
    private BehaviourSettings? FirstOpponent()
    {
        if (match.GameType != GameType.League || match.behaviourSettings is not [{ } easiest, ..]) return null;
        if (CurrentUser.Instance.user is not { NewUserStage: NewUserTutorialController.Taught or User.HasBegun }) return null;
        var gentle = JsonRecords.Read<BehaviourSettings>(JsonRecords.Write(easiest));
        JsonRecords.Read(Resources.Text("settings/first-opponent")!, gentle, relaxed: true);
        return gentle;
    }

    private int BeginGently(BehaviourSettings gentle)
    {
        match.behaviourSettings = [gentle, .. match.behaviourSettings];
        easing = true;
        return 0;
    }

    private int DrawForLeague()
    {
        var levels = Settings.leagueRandomDifficultyLevels;
        var level = levels.Length > 0 ? match.World.Chance.Pick(levels) : Settings.defaultKnockoutStartDifficultyLevel;
        if (CurrentUser.Instance.user?.League is not { } own) return level;
        var items = ItemCollection.Instance;
        var league = Array.Find(items.Leagues, league => league.LeagueTier == own.Tier && league.LeagueSubTier == own.SubTier);
        if (Array.Find(items.LeagueDifficultyProbabilities, entry => entry.leagueShortcode == league?.ShortCode) is { } probabilities)
        {
            var weighted = new WeightedRandomCollection<int>();
            foreach (var entry in probabilities.difficultyProbabilities) weighted.AddItem(entry.difficultyLevel, entry.probabilityWeight);
            level = weighted.GetRandomItem();
        }
        return Settings.leagueTierDifficultyModifiers.TryGetValue(own.Tier, out var more) ? Math.Clamp(level + more, 0, HighestLevel) : level;
    }

    // --- During the match ---

    public void Follow()
    {
        if (easing && match.matchTimer > gentleTime) EndFirstGameEase();
        if (!rules.Enabled || !rules.AdjustOnTimer || match.Clock.Scale == 0 || match.pace.Changing) return;
        sinceAdjustment += match.Clock.Delta;
        if (sinceAdjustment < nextAdjustment) return;
        (sinceAdjustment, nextAdjustment) = (0, DrawAdjustmentTime());
        Adjust();
    }

    public void AdjustOnRestart()
    {
        if (rules.Enabled && rules.AdjustOnRestart) Adjust();
    }

    private float DrawAdjustmentTime() => match.World.Chance.Range((float)rules.AdjustMinTime, rules.AdjustMaxTime);

    /// <summary>The gentle settings go, and team 2 plays at the easiest of the usual levels.</summary>
    private void EndFirstGameEase()
    {
        easing = false;
        match.behaviourSettings = match.behaviourSettings[1..];
        match.enemyDifficultyLevel = 0;
        foreach (var character in match.Player2Characters) character.behavior?.ApplyBehaviourSettings(0);
    }

    /// <summary>Characters take a new level when they next line up.</summary>
    private void Adjust()
    {
        if (!match.firstGame || match.matchTimer > gentleTime) match.enemyDifficultyLevel = Adjusted(match.enemyDifficultyLevel);
    }

    /// <summary>Harder while team 1 leads clearly, easier while it is clearly behind.</summary>
    public int Adjusted(int level)
    {
        var lead = CurrentGame.Instance.Team1Score - CurrentGame.Instance.Team2Score;
        if (lead >= rules.Cutoff1ScoreDifference && lead > 0 && level < startingLevel + rules.MaxChangePerGame) level += rules.Cutoff1Adjustment;
        if (-lead >= rules.Cutoff1ScoreDifference && lead < 0 && level > startingLevel - rules.MaxChangePerGame) level -= rules.Cutoff1Adjustment;
        return Math.Clamp(level, 0, HighestLevel);
    }
}
