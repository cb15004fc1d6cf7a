namespace Tools;

/// <summary>
/// Compares the user's career in the server's data with the sum of all matches that were played: statistics, league table, medals and
/// challenges. Also compares the numbers that the profile shows.
/// </summary>
public sealed class CareerComparison : ServerComparison
{
    private const int ReadingsUntilFinal = 20; // numbers in the profile are compared after this many readings, when they have counted up

    private static readonly GameType[] unpaidTypes = [GameType.LocalMultiplayer, GameType.MiniGame, GameType.Social, GameType.Offline];

    /// <summary>A match that has ended. Scores are touchdowns and field goals together.</summary>
    private sealed record PlayedMatch(GameType Type, WinningTeam Winner, TeamMatchStats Stats)
    {
        public int Scores => (int)(Stats.Touchdowns.X + Stats.FieldGoals.X);
    }

    // The next fields hold what has happened since the last visit to the home screen.
    private readonly List<PlayedMatch> played = [];
    private int leftEarly; // matches that the user has left before their end; the server may have missed that

    private LevelController? running; // the match that is being played; null after its end
    private User? before;             // the server's data at the last visit to the home screen; null if they may have been lost since
    private long season;              // start of the league's season at that visit
    private int profileReadings;

    protected override void OnBegin() => running = null;

    public override void OnTick()
    {
        if (IsMatchOver && running is not null) Record(running);
        else if (!IsMatchOver)
        {
            if (running is not null && SimulatedSession.Match is null) leftEarly++;
            running = SimulatedSession.Match;
        }
        CompareProfile();
    }

    private void Record(LevelController match)
    {
        running = null;
        if (unpaidTypes.Contains(match.GameType) || DataManager.Instance.OfflineMode) return;
        played.Add(new PlayedMatch(match.GameType, CurrentGame.Instance.Leader, match.GetTeamMatchStats()));
    }

    public override void OnClose(bool cut)
    {
        if (running is not null)
        {
            if (IsMatchOver) Record(running);
            else leftEarly++;
        }
        if (cut) before = null;
    }

    private static bool IsUpToDate => !DataManager.Instance.OfflineMode && UnconfirmedMatchEnds.All.Count == 0;

    public override void OnHomeScreen()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.IntroductionDone } user || !IsUpToDate) return;
        if (Records.Find(user.Id) is not { } file) return;
        var presentSeason = League.Of(user)?.StartTime ?? 0;
        if (before?.Id == file.Id)
        {
            CompareStats(before.Stats!, file.Stats!);
            if (season == presentSeason && before.League!.LeagueId == file.League!.LeagueId) CompareLeague(before.League, file.League);
            CompareMedals(before.Achievements, file.Achievements);
            CompareChallenge(before.Goals, file.Goals);
        }
        (before, season, leftEarly) = (file, presentSeason, 0);
        played.Clear();
    }

    private int Sum(Func<TeamMatchStats, Vector2> statistic) => played.Sum(match => (int)statistic(match.Stats).X);
    private int Count(GameType type, WinningTeam winner) => played.Count(match => (match.Type, match.Winner) == (type, winner));
    private int Wins => played.Count(static match => match.Winner == WinningTeam.Player1);

    /// <summary>Returns how much the matches add to what a medal or a goal counts; null for other things than matches.</summary>
    private int? GainOf(Goal.Condition what) => what switch
    {
        Goal.Condition.Touchdowns => Sum(static stats => stats.Touchdowns),
        Goal.Condition.FieldGoals => Sum(static stats => stats.FieldGoals),
        Goal.Condition.RushYards => Sum(static stats => stats.RushYards),
        Goal.Condition.PassYards => Sum(static stats => stats.PassYards),
        Goal.Condition.Tackles => Sum(static stats => stats.Tackles),
        Goal.Condition.Interceptions => Sum(static stats => stats.Interceptions),
        Goal.Condition.KOWins => Count(GameType.Knockout, WinningTeam.Player1),
        Goal.Condition.LeagueWins => Wins, // in spite of its name, counts wins in all competitions
        _ => null,
    };

    /// <param name="most">Additional amount that is allowed.</param>
    private void Expect(string what, int old, int gain, int now, int most = 0)
    {
        if (now >= old + gain && now <= old + gain + most) return;
        Report($"{what} rose from {old} to {now}, but {played.Count} matches bring {gain}");
    }

    private void CompareStats(Stats old, Stats now)
    {
        Expect("touchdowns", old.Touchdowns, Sum(static stats => stats.Touchdowns), now.Touchdowns);
        Expect("field goals", old.FieldGoals, Sum(static stats => stats.FieldGoals), now.FieldGoals);
        Expect("rush yards", old.RushYards, Sum(static stats => stats.RushYards), now.RushYards);
        Expect("pass yards", old.PassYards, Sum(static stats => stats.PassYards), now.PassYards);
        Expect("tackles", old.Tackles, Sum(static stats => stats.Tackles), now.Tackles);
        Expect("interceptions", old.Interceptions, Sum(static stats => stats.Interceptions), now.Interceptions);
        var (wins, draws) = (Count(GameType.League, WinningTeam.Player1), Count(GameType.League, WinningTeam.Draw));
        Expect("league wins", old.LeagueWins, wins, now.LeagueWins);
        Expect("league draws", old.LeagueDraws, draws, now.LeagueDraws);
        Expect("league defeats", old.LeagueLosses, Count(GameType.League, WinningTeam.Player2), now.LeagueLosses, leftEarly);
        Expect("league points", old.LeaguePoints, 3 * wins + draws, now.LeaguePoints);
        Expect("knockout wins", old.KOWins, Count(GameType.Knockout, WinningTeam.Player1), now.KOWins);
        var knockouts = played.Where(static match => match.Type == GameType.Knockout).Select(static match => match.Scores);
        Expect("the best knockout", old.HighScore, knockouts.Append(old.HighScore).Max() - old.HighScore, now.HighScore);
    }

    private void CompareLeague(UserLeague old, UserLeague now)
    {
        Expect("wins in the table", old.Wins, Count(GameType.League, WinningTeam.Player1), now.Wins);
        Expect("draws in the table", old.Draws, Count(GameType.League, WinningTeam.Draw), now.Draws);
        Expect("defeats in the table", old.Losses, Count(GameType.League, WinningTeam.Player2), now.Losses, leftEarly);
    }

    private void CompareMedals(UserAchievement[] old, UserAchievement[] now)
    {
        foreach (var medal in now)
        {
            var what = (Goal.Condition)medal.GoalCondition;
            var same = Array.Find(old, same => same.GoalCondition == medal.GoalCondition)!;
            if (GainOf(what) is { } gain) Expect($"the medal for {what}", same.Value, gain, medal.Value);
            var targets = Array.Find(ItemCollection.Instance.Achievements, row => row.GoalCondition == medal.GoalCondition)!.TargetList;
            var reached = targets.Split(',').Count(target => medal.Value >= int.Parse(target));
            if (medal.Level != reached) Report($"{medal.Level} medals were given for {medal.Value} {what}, but {reached} are due");
        }
    }

    private void CompareChallenge(UserGoal[] old, UserGoal[] now)
    {
        foreach (var goal in now)
        {
            var same = Array.Find(old, same => (same.Level, same.GoalId) == (goal.Level, goal.GoalId));
            if (same is null || GainOf(goal.Condition) is not { } gain) continue;
            var left = same.TargetValue - same.CurrentValue;
            Expect($"the goal {goal.Condition}", same.CurrentValue, Math.Min(gain, left), goal.CurrentValue);
        }
    }

    // --- The profile ---

    private void CompareProfile()
    {
        var isOpen = MiniMenuController.instance?.TopScreen is ProfileView && World.Web.BadConnection is { Delay: 0, PendingCount: 0 };
        profileReadings = isOpen && IsUpToDate ? profileReadings + 1 : 0;
        if (profileReadings != ReadingsUntilFinal || Records.Find(CurrentUser.Instance.user!.Id)?.Stats is not { } stats) return;
        foreach (var label in World.FindComponents<Label>())
        {
            int? number = label.Object.Name switch
            {
                "stat-games" => stats.LeagueGames, "stat-wins" => stats.LeagueWins,
                "stat-touchdowns" => stats.Touchdowns, "stat-field-goals" => stats.FieldGoals,
                "stat-interceptions" => stats.Interceptions, "stat-tackles" => stats.Tackles,
                "stat-rush-yards" => stats.RushYards, "stat-pass-yards" => stats.PassYards,
                _ => null,
            };
            if (number is { } right && !DisplayedAmount.ParseAll(label.Text).Any(shown => shown.Matches(right)))
                Report($"the profile shows {label.Text} as {label.Object.Name} instead of {right}");
        }
    }
}
