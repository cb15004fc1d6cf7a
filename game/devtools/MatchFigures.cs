using System.Reflection;

namespace FumbleStar;

/// <summary>What one team did in a simulated match.</summary>
public sealed class TeamFigures
{
    public double points, touchdowns, fieldGoals;
    public double rushYards, passYards;
    public double passesTried, passesCaught, interceptions;
    public double tackles;
    public double airTackles; // of these, from a jump
    public double evades;     // dives at its carriers that hit nothing
    public double turns;      // how often a second each player off the ball turns round
    public double spread;     // mean distance between two of them along the field
    public double goalSide;   // how much of the time without the ball somebody was between it and the own end
}

/// <summary>What came of a simulated match.</summary>
public class MatchFigures
{
    public double seed;
    public double seconds;        // of the clock on the wall that a player would have spent
    public double speed;          // how many times faster it went here
    public TeamFigures home = new(), away = new();
    public double looseBallShare; // how much of play nobody had the ball
    public double winShare;       // of the home side; half for a draw
    public double foreseen;       // how many balls in the air came down where the players expect them
    public double longestStuck;   // seconds of play in which somebody could not move, or nobody got to the ball
    public double inPicture;      // how much of play both the ball and the rival next to it were to be seen
    public double roughest;       // how much the picture ever changed its speed: picture heights a second, in a second
    public double errors;

    /// <summary>The means of several; only the longest time that anybody was stuck and the roughest picture are the worst of all.</summary>
    public static MeanFigures MeanOf(IReadOnlyCollection<MatchFigures> matches)
    {
        var mean = new MeanFigures { matches = matches.Count };
        foreach (var field in NumbersOf(typeof(MatchFigures))) field.SetValue(mean, matches.Average(match => (double)field.GetValue(match)!));
        foreach (var field in NumbersOf(typeof(TeamFigures)))
        {
            field.SetValue(mean.home, matches.Average(match => (double)field.GetValue(match.home)!));
            field.SetValue(mean.away, matches.Average(match => (double)field.GetValue(match.away)!));
        }
        mean.longestStuck = matches.Max(match => match.longestStuck);
        mean.roughest = matches.Max(match => match.roughest);
        mean.Round();
        return mean;
    }

    public void Round()
    {
        foreach (var field in NumbersOf(typeof(MatchFigures))) field.SetValue(this, Rounded(field.GetValue(this)));
        foreach (var team in (ReadOnlySpan<TeamFigures>)[home, away])
            foreach (var field in NumbersOf(typeof(TeamFigures))) field.SetValue(team, Rounded(field.GetValue(team)));

        static double Rounded(object? value) => Math.Round((double)value!, 3);
    }

    private static IEnumerable<FieldInfo> NumbersOf(Type type) => type.GetFields().Where(field => field.FieldType == typeof(double));
}

public sealed class MeanFigures : MatchFigures
{
    public double matches;
}
