/*
 * Checks a running match on each tick against the counts of a separate observer, and after its end
 * also checks the pay and the texts of the result screen. OnTick drives everything: it attaches
 * the observer to the match, compares the statistics again and again, and once the match is over
 * has pay and screen compared once each. Faults go to the callback that BeginSession has stored,
 * so that call must come before the first tick. The fields carry state from tick to tick, as a
 * verdict on statistics or screen needs several readings.
 */
using System.Globalization;
using Server;

namespace Tools;

/// <summary>
/// Compares the statistics, score, pay and result screen of each match with what really happened in it, as <see cref="MatchObserver"/> has
/// counted.
/// </summary>
public sealed class ResultComparison : ServerComparison
{
    // Yards that may differ in all runs together, and in each pass: the match and the observer don't take the positions at the same moment.
    private const float RushTolerance = 5, RushToleranceShare = 0.03f, PassTolerance = 3;
    private const int ReadingsUntilFinal = 15; // the result screen is compared after this many equal readings, when nothing moves any more

    /// <summary>
    /// Read once, when the class is first used, and shared by all sessions.
    /// </summary>
    private static readonly Rules.MatchRules prices = new SettingsFile<Rules>("economy").Value.Match;

    private MatchObserver? observer;
    private string? difference; // first difference that was found at the last reading; null for none
    private int steps;          // number of physics steps that the observer had seen at that reading
    private bool isReported, isPayCompared, isScreenCompared; // for the present match
    private (string Texts, int Readings) screen;

    /// <summary>
    /// An observer belongs to a match in one world, so a new session must not go on with the former
    /// one.
    /// </summary>
    protected override void OnBegin() => observer = null;

    public override void OnTick()
    {
        if (SimulatedSession.Match is not { miniGameMode: false } match) return;
        if (observer.OrNull() is null) observer = new SceneObject("Observer", match.Transform).AddComponent<MatchObserver>();
        // Runs ahead of the returns below, so that coins are still watched after the end of the
        // match.
        observer!.WatchCoins();
        // While a match is being played, both flags are cleared, so that its end is compared anew.
        if (!IsMatchOver) isPayCompared = isScreenCompared = false;
        // The match can be over before the observer has noticed it; comparing waits until both
        // agree on the end.
        if (IsMatchOver && !observer.IsOver) return;
        var stats = match.GetTeamMatchStats();
        CompareStatistics(match.GameType, stats, observer);
        if (!IsMatchOver) return;
        // Pay counts as filled in only once XP is above zero; until then, each tick tries again.
        if (!isPayCompared && match.userMatchStats is { XP: > 0 } pay)
        {
            isPayCompared = true;
            ComparePay(pay, stats, observer.Coins);
        }
        if (!isScreenCompared && World.Scenes.Find(SceneNames.Results) is not null) ReadScreen(match, stats);
    }

    // --- Statistics and score ---

    /// <summary>Reports a difference that two readings in a row have found, as statistics and observer may differ for a moment.</summary>
    private void CompareStatistics(GameType type, TeamMatchStats stats, MatchObserver seen)
    {
        // At least two new steps must lie between readings, or the same momentary difference would
        // be found twice. With steps at 100, counts of 100 and 101 are skipped and 102 is read. A
        // lower count, such as 3, comes from a new observer and is read at once.
        if (!seen.SawAll || seen.Steps < steps + 2 && seen.Steps >= steps) return; // time may stand still
        steps = seen.Steps;
        var before = difference;
        difference = Differences(type, stats, seen).FirstOrDefault();
        // Only a reading without any difference allows the next report, so a lasting fault is
        // reported once. The messages contain the numbers, so a difference whose numbers change
        // between readings must first hold still.
        if (difference is null) isReported = false;
        else if (difference == before && !isReported)
        {
            isReported = true;
            Report(difference);
        }
    }

    /// <summary>
    /// Yields lazily in a fixed order, own team first; the caller takes just the first item, so an
    /// early difference hides later ones until it is gone.
    /// </summary>
    private static IEnumerable<string> Differences(GameType type, TeamMatchStats stats, MatchObserver seen)
    {
        var game = CurrentGame.Instance;
        var countsScores = type is GameType.Knockout or GameType.Tournament;
        // In a knockout or tournament, each touchdown or field goal adds 1 to the score: two
        // touchdowns and a field goal make 3.
        var (touchdown, fieldGoal) = countsScores ? (1, 1) : (ScorePoints.Touchdown, ScorePoints.FieldGoal);
        (string, ObservedTeam, int, Func<Vector2, float>)[] teams =
        [
            ("own", seen.Team1, game.Team1Score, static pair => pair.X),
            ("the opponent's", seen.Team2, game.Team2Score, static pair => pair.Y),
        ];
        foreach (var (whose, team, score, own) in teams)
        {
            var (rush, passes) = (own(stats.RushYards), own(stats.CompletedPasses));
            // Takes the upper ends of the observed ranges: 2 to 3 touchdowns count as 3.
            var points = touchdown * team.Touchdowns.Most + fieldGoal * team.FieldGoals.Most;
            var sumsUpYards = type != GameType.Knockout || team == seen.Team1; // otherwise, only the yards of the last opponent are left
            (string What, CountedRange Seen, float Shown, float Tolerance)[] numbers =
            [
                ("touchdowns", team.Touchdowns, own(stats.Touchdowns), 0), ("field goals", team.FieldGoals, own(stats.FieldGoals), 0),
                ("points", new CountedRange(points, points), score, 0), ("tackles", team.Tackles, own(stats.Tackles), 0),
                ("completed passes", team.Passes, passes, 0), ("interceptions", team.Interceptions, own(stats.Interceptions), 0),
                ("rush yards", team.RushYards, rush, sumsUpYards ? RushTolerance + RushToleranceShare * rush : float.PositiveInfinity),
                ("pass yards", team.PassYards, own(stats.PassYards), sumsUpYards ? PassTolerance * (1 + passes) : float.PositiveInfinity),
            ];
            // Tolerances grow with the numbers the match shows: 200 rush yards may be off by 5 +
            // 0.03 * 200 = 11, and the pass yards of 4 completed passes by 3 * (1 + 4) = 15.
            foreach (var (what, counted, shown, tolerance) in numbers)
                if (!counted.Contains(shown, tolerance)) yield return $"{whose} {what}: {counted} seen, but the match counts {shown}";
        }
    }

    // --- Pay ---

    private void ComparePay(UserMatchStats pay, TeamMatchStats stats, CountedRange coins)
    {
        // X is the user's own team in all statistics; only that team's deeds are paid.
        if (!coins.Contains(pay.PointsCoins)) Report($"{coins} coins were picked up, but {pay.PointsCoins} paid");
        var (touchdowns, fieldGoals) = ((int)stats.Touchdowns.X, (int)stats.FieldGoals.X);
        var (tackles, interceptions) = ((int)stats.Tackles.X, (int)stats.Interceptions.X);
        ReadOnlySpan<(string, int, int)> lines =
        [
            ("points", pay.PointsCash, (ScorePoints.Touchdown * touchdowns + ScorePoints.FieldGoal * fieldGoals) * prices.PointCash),
            ("touchdowns", pay.TouchdownsCash, touchdowns * prices.TouchdownCash),
            ("field goals", pay.FieldGoalsCash, fieldGoals * prices.FieldGoalCash),
            ("tackles", pay.TacklesCash, Math.Min(tackles * prices.TackleCash, prices.MostForTackles)),
            ("interceptions", pay.InterceptionsCash,
                Math.Min(interceptions * prices.InterceptionCash, prices.MostForInterceptions)),
            ("everything", pay.TotalCash, pay.PointsCash + pay.TouchdownsCash + pay.FieldGoalsCash + pay.RushYardsCash + pay.PassYardsCash
                + pay.TacklesCash + pay.InterceptionsCash + pay.BonusCash),
        ];
        // The total is compared with the sum of the paid amounts, not of those due, so one wrong
        // item isn't reported again as a wrong total. Yards and bonus are checked only through
        // this sum.
        foreach (var (what, paid, due) in lines)
            if (paid != due) Report($"{paid} cash was paid for {what}, but {due} is due");
    }

    // --- The result screen ---

    private void ReadScreen(LevelController match, TeamMatchStats stats)
    {
        var labels = World.FindComponents<Label>().FindAll(static label => label.Text.Length > 0);
        var texts = string.Join('|', labels.Select(static label => label.Text));
        // Any changed text starts the count again at 0, so the first reading is 0 and the
        // comparison runs at the 16th identical one.
        screen = (texts, texts == screen.Texts ? screen.Readings + 1 : 0);
        if (screen.Readings < ReadingsUntilFinal) return;
        isScreenCompared = true;
        CompareTitle(match, labels);
        var game = CurrentGame.Instance;
        foreach (var label in labels)
        {
            // Labels with other names give null and are skipped.
            int? expected = label.Object.Name switch
            {
                "team1-score" => game.Team1Score,
                "team2-score" => game.Team2Score,
                _ => null,
            };
            if (expected is { } points && label.Text != $"{points}") Report($"the result shows {label.Text} points instead of {points}");
        }
        if (World.FindComponent<ResultsTable>() is { } table) CompareTable(table, stats);
    }

    private void CompareTitle(LevelController match, List<Label> labels)
    {
        if (match.GameType is not (GameType.League or GameType.Championship or GameType.Social or GameType.Offline)) return;
        var (own, other) = (CurrentGame.Instance.Team1Score, CurrentGame.Instance.Team2Score);
        // The winner's name is expected in capitals; at equal scores there is no winner to name.
        var expected = own == other ? "DRAW!" : $"{match.NameOf(team2: other > own).Second.ToUpperInvariant()} WIN!";
        if (!labels.Exists(label => label.Text == expected)) Report($"the title after {own}:{other} isn't {expected}");
    }

    private void CompareTable(ResultsTable table, TeamMatchStats stats)
    {
        ReadOnlySpan<(string, Vector2)> rows =
        [
            ("TOUCHDOWNS", stats.Touchdowns), ("FIELD GOALS", stats.FieldGoals), ("PASS YARDS", stats.PassYards),
            ("RUSH YARDS", stats.RushYards), ("PASSES CAUGHT", stats.CompletedPasses), ("INTERCEPTIONS", stats.Interceptions),
            ("TACKLES", stats.Tackles), ("BALLS WON", stats.CollectedBall),
        ];
        var labels = table.GetComponentsInChildren<Label>();
        foreach (var (name, numbers) in rows)
        {
            // A row is found by the name of the labels' direct parent. Its texts must come in the
            // order name, own number, opponent's number; a missing row gives an empty list and is
            // reported too.
            var shown = labels.Where(label => label.Transform.Parent?.Object.Name == name).Select(static label => label.Text).ToArray();
            string[] expected = [name, Text(numbers.X), Text(numbers.Y)];
            if (!shown.SequenceEqual(expected))
                Report($"the result shows {string.Join(' ', shown)} instead of {string.Join(' ', expected)}");
        }

        // Rounds to whole numbers, so 12.6 yards are expected as "13", whatever the culture of the
        // machine.
        static string Text(float number) => number.ToString("0", CultureInfo.InvariantCulture);
    }
}
