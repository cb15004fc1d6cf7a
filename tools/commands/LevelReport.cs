using System.Globalization;

namespace Tools;

/// <summary>Two difficulty levels, and the mean statistics of all matches between them.</summary>
internal sealed record PlayedPairing(SimulatedMatch Order, MeanMetrics Mean)
{
    public bool AmongEquals => Order.HomeLevel == Order.AwayLevel;

    public string Title => AmongEquals ? $"level {Order.HomeLevel}" : $"level {Order.HomeLevel} : {Order.AwayLevel}";
}

/// <summary>Prints how well the computer plays at each difficulty level. Figures outside their target range are marked with "!".</summary>
internal static class LevelReport
{
    /// <summary>
    /// A row of the printed table: one statistic, either of each team (OfTeam) or of the whole match (OfMatch). Least and Most are its
    /// target range.
    /// </summary>
    private sealed record Row(string Name, double Least = double.NaN, double Most = NoLimit,
        Func<TeamMetrics, double>? OfTeam = null, Func<MatchMetrics, double>? OfMatch = null)
    {
        public string Target => double.IsNaN(Least) ? ""
            : Most == NoLimit ? $"{Least} or more"
            : Least == 0 ? $"under {Most}"
            : $"{Least} to {Most}";

        public string FormatAndMark(double value) => Text(value) + (value < Least || value > Most ? " !" : "");
    }

    private const double NoLimit = double.MaxValue;
    private const int NameWidth = 30; // characters

    private static readonly Row[] RowsWithTarget =
    [
        new("touchdowns", 1.5, 4, team => team.touchdowns),
        new("field goals", 0.1, 1, team => team.fieldGoals),
        new("passes thrown", 4, NoLimit, team => team.passesTried),
        new("share of passes caught", 0.4, 0.65, team => team.passesCaught / team.passesTried),
        new("interceptions", 0.1, NoLimit, team => team.interceptions),
        new("dives evaded", 0.1, NoLimit, team => team.evades),
        new("tackles from a jump", 0.1, NoLimit, team => team.airTackles),
        new("turns per player and second", 0, 0.8, team => team.turns),
        new("distance between teammates", 3, NoLimit, team => team.spread),
        new("share of defence goal-side", 0.8, NoLimit, team => team.goalSide),
        new("share of play with loose ball", 0, 0.25, OfMatch: match => match.looseBallShare),
        new("share of landings predicted", 0.95, NoLimit, OfMatch: match => match.foreseen / match.flights),
    ];

    private static readonly Row[] LooseBallRows =
    [
        new("kick, in the air", OfMatch: match => match.loose.kick / match.played),
        new("kick, on the ground", OfMatch: match => match.loose.afterKick / match.played),
        new("pass, in the air", OfMatch: match => match.loose.pass / match.played),
        new("pass, on the ground", OfMatch: match => match.loose.afterPass / match.played),
        new("lost in a tackle", OfMatch: match => match.loose.afterTackle / match.played),
        new("other", OfMatch: match => match.loose.other / match.played),
    ];

    private static readonly Row[] AttackRows =
    [
        new("attacks per match", OfTeam: team => team.attacks),
        new("seconds per attack", OfTeam: team => team.attackSeconds / team.attacks),
        new("yards per run", OfTeam: team => team.rushYards / team.carries),
        new("tackles a minute, both teams", OfMatch: match => (match.home.tackles + match.away.tackles) / match.played * 60),
        new("share: touchdown", OfTeam: team => team.touchdowns / team.attacks),
        new("share: lost in a tackle", OfTeam: team => team.lost.afterTackle / team.attacks),
        new("share: intercepted pass", OfTeam: team => team.lost.pass / team.attacks),
        new("share: missed pass", OfTeam: team => team.lost.afterPass / team.attacks),
        new("share: kick, out or time up",
            OfTeam: team => 1 - (team.touchdowns + team.lost.afterTackle + team.lost.pass + team.lost.afterPass) / team.attacks),
    ];

    /// <summary>
    /// Target shares of won matches. BeatsNext is for a level against the next lower one, BeatsAll for the highest against the lowest.
    /// </summary>
    private const double BeatsNext = 0.55, BeatsAll = 0.85;

    public static void Write(List<PlayedPairing> pairings)
    {
        WriteWins(pairings);
        if (pairings.Count > 1) pairings = pairings.FindAll(static pairing => pairing.AmongEquals);
        Console.WriteLine("Mean figures per match. \"!\" marks those outside the target.");
        Console.WriteLine("- Turns: changes of direction by players without the ball.");
        Console.WriteLine($"- Distances are in units of the field, which has {2 * MatchField.GoalLine} between the goal lines.");
        Console.WriteLine("- Goal-side: a defender is between the ball and the end to defend.");
        Console.WriteLine("- Landings predicted: computer players knew where a flying ball would come down.");
        Console.WriteLine();
        Console.WriteLine($"{"",-NameWidth - 16}{string.Concat(pairings.Select(static pairing => $"   {pairing.Title,-16}"))}");
        Console.WriteLine($"{"",-NameWidth}{"target",-16}{string.Concat(pairings.Select(static _ => $"   {"home",-8}{"away",-8}"))}");
        WriteRows(RowsWithTarget, pairings);
        Console.WriteLine("SHARE OF PLAY IN WHICH NOBODY HAS THE BALL, BY CAUSE");
        WriteRows(LooseBallRows, pairings);
        Console.WriteLine("ATTACKS (from winning the ball to losing it), AND HOW THEY END");
        WriteRows(AttackRows, pairings);
    }

    private static void WriteWins(List<PlayedPairing> pairings)
    {
        var levels = pairings.Select(static pairing => pairing.Order.AwayLevel).Distinct().ToList();
        Console.WriteLine("Share of matches that the home team won, by difficulty level (0 to 4). "
            + $"{pairings[0].Mean.matches} matches each; a draw counts half.");
        Console.WriteLine($"{"",-8}{string.Concat(levels.Select(static away => $"{$"away {away}",8}"))}");
        foreach (var row in pairings.GroupBy(static pairing => pairing.Order.HomeLevel))
            Console.WriteLine($"{$"home {row.Key}",-8}{string.Concat(row.Select(static pairing => $"{Text(pairing.Mean.winShare),8}"))}");
        Console.WriteLine();
        if (levels.Count < 2) return;

        for (var i = 1; i < levels.Count; i++) WriteBetter(levels[i], levels[i - 1], BeatsNext);
        if (levels.Count > 2) WriteBetter(levels[^1], levels[0], BeatsAll);
        Console.WriteLine();

        void WriteBetter(int? better, int? worse, double target)
        {
            var row = new Row($"{better} beats {worse}", target, NoLimit);
            var share = (HomeWins(better, worse) + 1 - HomeWins(worse, better)) / 2;
            Console.WriteLine($"{row.Name,-14}{row.FormatAndMark(share),-8}target: {row.Target}");
        }

        double HomeWins(int? home, int? away) =>
            pairings.Find(pairing => (pairing.Order.HomeLevel, pairing.Order.AwayLevel) == (home, away))!.Mean.winShare;
    }

    private static void WriteRows(Row[] rows, List<PlayedPairing> pairings)
    {
        foreach (var row in rows)
        {
            var cells = pairings.Select(pairing => $"   {Cells(row, pairing.Mean),-16}");
            Console.WriteLine($"{row.Name,-NameWidth}{row.Target,-16}{string.Concat(cells)}");
        }
        Console.WriteLine();
    }

    private static string Cells(Row row, MeanMetrics mean) => row.OfTeam is { } metric
        ? $"{row.FormatAndMark(metric(mean.home)),-8}{row.FormatAndMark(metric(mean.away))}"
        : row.FormatAndMark(row.OfMatch!(mean));

    private static string Text(double value) => value.ToString("0.00", CultureInfo.InvariantCulture);
}
