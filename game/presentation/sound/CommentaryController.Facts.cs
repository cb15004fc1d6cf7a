using System.Text.RegularExpressions;

namespace FumbleStar;

/// <remarks>Judges the score by the points of a league match, and skips lines that would be untrue.</remarks>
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

    /// <summary>Converts points to those of a league match. In cups and knockouts, each score is one point, like a touchdown.</summary>
    private static int InLeaguePoints(int points) => points * ScorePoints.Touchdown / CurrentGame.PointsIn(Type).Touchdown;

    /// <summary>Texts of lines that are true only in some matches, with the condition for each.</summary>
    public static readonly Dictionary<string, Func<bool>> ConditionalLines = new()
    {
        ["Another opponent. They keep coming."] = HasBeatenOpponent,
        ["The next one looks hungry."] = HasBeatenOpponent,
        ["No win this time. There is soup, though."] = static () => Type != GameType.Knockout || !HasBeatenOpponent(),
        ["It is a long way to the trophy. Nice scenery, though."] = static () => MatchStakes.LaterChampionshipMatches > 1,
        ["This is still anybody's game. Even mine, if I find my boots."] = static () => Lead <= ScorePoints.Touchdown,
        ["Both end zones are as good as new."] = static () => !HasTouchdown,
        ["A mild evening. The pigeons have gone to bed."] = static () => World.Current.FindComponent<BirdsController>() is null,
    };

    /// <summary>False for a line that is untrue in this match.</summary>
    private static bool IsTrue(SoundClip line) =>
        (!ConditionalLines.TryGetValue(line.Text, out var condition) || condition())
        && (CurrentGame.PointsIn(Type).Touchdown > 1 || !PointsOfAScore().IsMatch(line.Text));

    /// <summary>True from the second opponent of a knockout run on.</summary>
    private static bool HasBeatenOpponent() => CurrentGame.Instance.Team1Score > 0;

    private static bool HasTouchdown =>
        LevelController.instance is { } match && match.MatchEvents.Any(static entry => entry.eventType == MatchEventType.Touchdown);

    /// <summary>Finds lines that mention six or three points. In cups and knockouts, each score is one point.</summary>
    [GeneratedRegex(@"\b(six|three)\b.*\bpoints\b", RegexOptions.IgnoreCase)]
    private static partial Regex PointsOfAScore();
}
