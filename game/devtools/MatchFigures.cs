namespace FumbleStar;

/// <summary>What one team did in a simulated match.</summary>
public sealed class TeamFigures
{
    public double points, touchdowns, fieldGoals;
    public double rushYards, passYards;
    public double passesTried, passesCaught, interceptions;
    public double tackles;
    public double airTackles;    // tackles from a jump
    public double evades;        // opponents' dives at its carrier that missed
    public double carries;       // how often one of its players got the ball
    public double attacks;       // how often the team won the ball, however many players carried it then
    public double attackSeconds; // total time of its attacks
    public LooseFigures lost = new(); // attacks that ended with the ball in the opponent's hands, by how it came loose
    public double turns;         // changes of direction a second, for each player without the ball
    public double spread;        // mean distance between two teammates along the field
    public double goalSide;      // share of the time without the ball in which a player was between the ball and the own end
}

/// <summary>Figures of loose balls, by how they came loose.</summary>
public sealed class LooseFigures
{
    public double kick, pass;                       // in the air
    public double afterKick, afterPass, afterTackle; // on the ground afterwards
    public double other;                            // such as a ball that replaces a lost one

    public double Sum => kick + pass + afterKick + afterPass + afterTackle + other;
}

/// <summary>Statistics of a simulated match.</summary>
public class MatchFigures
{
    public double seed;
    public double seconds;        // real time that a person would have needed for it
    public double speed;          // how many times faster than that the simulation ran
    public double played;         // seconds in which the ball was in play
    public double acting;         // share of the match in which the user's player could act
    public TeamFigures home = new(), away = new();
    public double looseBallShare; // share of play in which nobody had the ball
    public LooseFigures loose = new(); // seconds in which nobody had the ball
    public double winShare;       // of the home side: 1 for a win, 0.5 for a draw
    public double flights;        // throws and kicks in which the ball touched nothing before it came down
    public double foreseen;       // flights that ended where the players expected it
    public double longestStuck;   // longest time in seconds that a player could not move, or that nobody got the ball
    public double inPicture;      // share of play in which both the ball and the opponent next to it were in view
    public double roughest;       // largest acceleration of the picture, in picture heights per second squared
    public double controls;       // how often the user got control of another player
    public double briefControls;  // how often that lasted less than 0.7 real seconds
    public double briefDives;     // how many of those ended by the user's own dive
    public double errors;

    /// <summary>The means of several matches, but the maximum of <see cref="longestStuck"/> and <see cref="roughest"/>.</summary>
    public static MeanFigures MeanOf(IReadOnlyCollection<MatchFigures> matches)
    {
        var mean = new MeanFigures { matches = matches.Count };
        Fill(typeof(MatchFigures), mean, [.. matches], static values => values.Average());
        mean.longestStuck = matches.Max(static match => match.longestStuck);
        mean.roughest = matches.Max(static match => match.roughest);
        mean.Round();
        return mean;
    }

    public void Round() => Fill(GetType(), this, [this], static values => Math.Round(values.Single(), 3));

    /// <summary>Calculates each number of a record, and of the records in it, from the same number of other records.</summary>
    private static void Fill(Type type, object record, List<object> others, Func<IEnumerable<double>, double> make)
    {
        foreach (var field in type.GetFields())
            if (field.FieldType == typeof(double)) field.SetValue(record, make(others.Select(other => (double)field.GetValue(other)!)));
            else Fill(field.FieldType, field.GetValue(record)!, others.ConvertAll(other => field.GetValue(other)!), make);
    }
}

public sealed class MeanFigures : MatchFigures
{
    public double matches;
}
