using System.ComponentModel;

namespace Tools;

/// <summary>Statistics of one team in a simulated match. "./play simulate --help" prints the description of each field.</summary>
public sealed class TeamMetrics
{
    [Description("points at the end")] public double points;
    [Description("touchdowns")] public double touchdowns;
    [Description("field goals")] public double fieldGoals;
    [Description("yards that the team ran with the ball")] public double rushYards;
    [Description("yards that the team's passes flew")] public double passYards;
    [Description("passes thrown")] public double passesTried;
    [Description("passes that a teammate caught")] public double passesCaught;
    [Description("opponents' passes that the team caught")] public double interceptions;
    [Description("opponents tackled")] public double tackles;
    [Description("tackles from a jump")] public double airTackles;
    [Description("opponents' dives that missed the team's ball carrier")] public double evades;
    [Description("times that a player of the team got the ball, also from a teammate")] public double carries;
    [Description("attacks: times that the team won the ball")] public double attacks;
    [Description("seconds of all attacks together")] public double attackSeconds;
    [Description("attacks that ended with the ball in the opponent's hands, by cause")] public LooseBallMetrics lost = new();
    [Description("changes of direction a second, per player without the ball")] public double turns;
    [Description("mean distance between two teammates; the goal lines are 30 apart")] public double spread;
    [Description("share of the time without the ball in which a player was between the ball and the own end")] public double goalSide;
}

/// <summary>
/// A figure for each cause of a loose ball. <see cref="TeamMetrics.lost"/> counts the attacks that ended this way. The seconds in which
/// nobody had the ball are in <see cref="MatchMetrics.loose"/>.
/// </summary>
public sealed class LooseBallMetrics
{
    [Description("kicked, and still in the air")] public double kick;
    [Description("thrown, and still in the air")] public double pass;
    [Description("kicked, and on the ground")] public double afterKick;
    [Description("thrown, and on the ground")] public double afterPass;
    [Description("lost in a tackle")] public double afterTackle;
    [Description("other causes, such as a new ball that replaces a lost one")] public double other;

    public double Sum => kick + pass + afterKick + afterPass + afterTackle + other;
}

/// <summary>Statistics of a simulated match. "./play simulate --help" prints the description of each field.</summary>
public class MatchMetrics
{
    [Description("seed of the match")] public double seed;
    [Description("real seconds that a person would have needed for the match")] public double seconds;
    [Description("how many times faster than that the simulation ran")] public double speed;
    [Description("seconds in which the ball was in play")] public double played;
    [Description("share of the match in which the user's player could act")] public double acting;
    [Description("figures of the home team, which are listed below")] public TeamMetrics home = new();
    [Description("figures of the away team")] public TeamMetrics away = new();
    [Description("share of play in which nobody had the ball")] public double looseBallShare;
    [Description("seconds in which nobody had the ball, by cause")] public LooseBallMetrics loose = new();
    [Description("1 if the home team won, 0.5 for a draw, 0 if it lost")] public double winShare;
    [Description("throws and kicks in which the ball touched nothing before it came down")] public double flights;
    [Description("flights whose landing point computer players predicted correctly")] public double foreseen;
    [Description("longest time in seconds that a player could not move, or that nobody got the ball")] public double longestStuck;
    [Description("share of play in which both the ball and the nearest opponent were in view")] public double inPicture;
    [Description("largest acceleration of the camera picture, in picture heights per second squared")] public double roughest;
    [Description("share of the time of aimed throws in which their landing point was in view")] public double landingInPicture;
    [Description("times that the user got control of another player")] public double controls;
    [Description("times that this control lasted less than 0.7 real seconds")] public double briefControls;
    [Description("brief controls that ended by the user's own dive")] public double briefDives;
    [Description("errors in the log")] public double errors;

    /// <summary>
    /// Returns the means of several matches, but the largest values of <see cref="longestStuck"/> and <see cref="roughest"/>.
    /// </summary>
    public static MeanMetrics MeanOf(IReadOnlyCollection<MatchMetrics> matches)
    {
        var mean = new MeanMetrics { matches = matches.Count, winMargin = 0.98 / Math.Sqrt(matches.Count) };
        Fill(typeof(MatchMetrics), mean, [.. matches], static values => values.Average());
        mean.longestStuck = matches.Max(static match => match.longestStuck);
        mean.roughest = matches.Max(static match => match.roughest);
        mean.Round();
        return mean;
    }

    public void Round() => Fill(GetType(), this, [this], static values => Math.Round(values.Single(), 3));

    /// <summary>
    /// Sets each numeric field of a record to a value computed from the same field of other records, such as their mean. Includes nested
    /// records.
    /// </summary>
    private static void Fill(Type type, object record, List<object> others, Func<IEnumerable<double>, double> make)
    {
        foreach (var field in type.GetFields())
            if (field.FieldType == typeof(double)) field.SetValue(record, make(others.Select(other => (double)field.GetValue(other)!)));
            else Fill(field.FieldType, field.GetValue(record)!, others.ConvertAll(other => field.GetValue(other)!), make);
    }
}

/// <summary>Means of several matches.</summary>
public sealed class MeanMetrics : MatchMetrics
{
    public double matches;   // number of matches
    public double winMargin; // margin of error of winShare at a confidence level of 95 %; for shares near 0 or 1, the real one is smaller
}
