namespace FumbleStar;

/// <remarks>Judges the score of all kinds of matches by the points of a league match.</remarks>
public sealed partial class CommentaryController
{
    /// <summary>Points of both teams together, in those of a league match.</summary>
    private static int AllPoints => InLeaguePoints(CurrentGame.Instance.Team1Score + CurrentGame.Instance.Team2Score);

    /// <summary>Lead of the better team, in points of a league match.</summary>
    private static int Lead => LeadOf(Math.Abs(CurrentGame.Instance.Team1Score - CurrentGame.Instance.Team2Score));

    /// <summary>
    /// Converts a difference between the scores to points of a league match. In a knockout run, nobody leads: the user's points are beaten
    /// opponents, and the next score of the present opponent ends the run.
    /// </summary>
    private static int LeadOf(int scoreDifference) => Type == GameType.Knockout ? 0 : InLeaguePoints(scoreDifference);

    /// <summary>Converts points to those of a league match. In cups and knockouts, each score is one point and counts like a touchdown.</summary>
    private static int InLeaguePoints(int points) => points * ScorePoints.Touchdown / CurrentGame.PointsIn(Type).Touchdown;
}
