using System.Globalization;
using FumbleStar;

namespace Desktop;

/// <summary>The mean result of all matches between two difficulty levels.</summary>
internal sealed record PlayedPairing(SimulatedMatch Order, MeanFigures Mean)
{
    public bool AmongEquals => Order.HomeLevel == Order.AwayLevel;

    public string Title => AmongEquals ? $"level {Order.HomeLevel}" : $"level {Order.HomeLevel} : {Order.AwayLevel}";
}

/// <summary>Prints how well the computer plays at each difficulty level. Figures outside their wanted range are marked with "!".</summary>
internal static class LevelReport
{
    /// <summary>A row of a table: a figure of each team or of the match, and its wanted range, if there is one.</summary>
    private sealed record Row(string Name, double Least = double.NaN, double Most = NoLimit, Func<TeamFigures, double>? OfTeam = null, Func<MatchFigures, double>? OfMatch = null)
    {
        public string Wanted => double.IsNaN(Least) ? "" : Most == NoLimit ? $"{Least} or more" : Least == 0 ? $"under {Most}" : $"{Least} to {Most}";

        public string FormatAndMark(double value) => Text(value) + (value < Least || value > Most ? " !" : "");
    }

    private const double NoLimit = double.MaxValue;

    private static readonly Row[] Aims =
    [
        new("touchdowns", 1.5, 4, team => team.touchdowns),
        new("field goals", 0.1, 1, team => team.fieldGoals),
        new("passes tried", 4, NoLimit, team => team.passesTried),
        new("caught of these", 0.4, 0.65, team => team.passesCaught / team.passesTried),
        new("interceptions", 0.1, NoLimit, team => team.interceptions),
        new("evades", 0.1, NoLimit, team => team.evades),
        new("tackles in the air", 0.1, NoLimit, team => team.airTackles),
        new("turns a second", 0, 0.8, team => team.turns),
        new("units between mates", 3, NoLimit, team => team.spread),
        new("goal-side", 0.8, NoLimit, team => team.goalSide),
        new("ball loose", 0, 0.25, OfMatch: match => match.looseBallShare),
        new("landings foreseen", 0.95, NoLimit, OfMatch: match => match.foreseen / match.flights),
    ];

    private static readonly Row[] Loose =
    [
        new("kicked, in the air", OfMatch: match => match.loose.kick / match.played),
        new("kicked, come down", OfMatch: match => match.loose.afterKick / match.played),
        new("thrown, in the air", OfMatch: match => match.loose.pass / match.played),
        new("thrown, come down", OfMatch: match => match.loose.afterPass / match.played),
        new("lost in a tackle", OfMatch: match => match.loose.afterTackle / match.played),
        new("other", OfMatch: match => match.loose.other / match.played),
    ];

    private static readonly Row[] Attacks =
    [
        new("a match", OfTeam: team => team.attacks),
        new("seconds of each", OfTeam: team => team.attackSeconds / team.attacks),
        new("yards of each run", OfTeam: team => team.rushYards / team.carries),
        new("stopped a minute", OfMatch: match => (match.home.tackles + match.away.tackles) / match.played * 60),
        new("end: touchdown", OfTeam: team => team.touchdowns / team.attacks),
        new("end: tackle", OfTeam: team => team.lost.afterTackle / team.attacks),
        new("end: interception", OfTeam: team => team.lost.pass / team.attacks),
        new("end: missed pass", OfTeam: team => team.lost.afterPass / team.attacks),
        new("end: kick, out, time", OfTeam: team => 1 - (team.touchdowns + team.lost.afterTackle + team.lost.pass + team.lost.afterPass) / team.attacks),
    ];

    /// <summary>Share of matches that a level should win against the one below it, and the highest against the lowest.</summary>
    private const double BeatsNext = 0.55, BeatsAll = 0.85;

    public static void Write(List<PlayedPairing> pairings)
    {
        WriteWins(pairings);
        if (pairings.Count > 1) pairings = pairings.FindAll(static pairing => pairing.AmongEquals);
        Console.WriteLine($"{"",-38}{string.Concat(pairings.Select(static pairing => $"   {pairing.Title,-16}"))}");
        Console.WriteLine($"{"",-22}{"wanted",-16}{string.Concat(pairings.Select(static _ => $"   {"home",-8}{"away",-8}"))}");
        WriteRows(Aims, pairings);
        Console.WriteLine("SHARES OF PLAY IN WHICH THE BALL IS LOOSE");
        WriteRows(Loose, pairings);
        Console.WriteLine("ATTACKS");
        WriteRows(Attacks, pairings);
    }

    private static void WriteWins(List<PlayedPairing> pairings)
    {
        var levels = pairings.Select(static pairing => pairing.Order.AwayLevel).Distinct().ToList();
        Console.WriteLine($"Share of {pairings[0].Mean.matches} matches that the home side won; a draw counts half");
        Console.WriteLine($"{"",-8}{string.Concat(levels.Select(static away => $"{$"away {away}",8}"))}");
        foreach (var row in pairings.GroupBy(static pairing => pairing.Order.HomeLevel))
            Console.WriteLine($"{$"home {row.Key}",-8}{string.Concat(row.Select(static pairing => $"{Text(pairing.Mean.winShare),8}"))}");
        Console.WriteLine();
        if (levels.Count < 2) return;

        for (var i = 1; i < levels.Count; i++) WriteBetter(levels[i], levels[i - 1], BeatsNext);
        if (levels.Count > 2) WriteBetter(levels[^1], levels[0], BeatsAll);
        Console.WriteLine();

        void WriteBetter(int? better, int? worse, double wanted)
        {
            var aim = new Row($"{better} beats {worse}", wanted, NoLimit);
            Console.WriteLine($"{aim.Name,-14}{aim.FormatAndMark((HomeWins(better, worse) + 1 - HomeWins(worse, better)) / 2),-8}{aim.Wanted}");
        }

        double HomeWins(int? home, int? away) => pairings.Find(pairing => (pairing.Order.HomeLevel, pairing.Order.AwayLevel) == (home, away))!.Mean.winShare;
    }

    private static void WriteRows(Row[] rows, List<PlayedPairing> pairings)
    {
        foreach (var row in rows)
            Console.WriteLine($"{row.Name,-22}{row.Wanted,-16}{string.Concat(pairings.Select(pairing => $"   {Cells(row, pairing.Mean),-16}"))}");
        Console.WriteLine();
    }

    private static string Cells(Row row, MeanFigures mean) => row.OfTeam is { } figure
        ? $"{row.FormatAndMark(figure(mean.home)),-8}{row.FormatAndMark(figure(mean.away))}"
        : row.FormatAndMark(row.OfMatch!(mean));

    private static string Text(double value) => value.ToString("0.00", CultureInfo.InvariantCulture);
}
