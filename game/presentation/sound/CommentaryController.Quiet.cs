namespace FumbleStar;

/// <remarks>Remarks on the match, the weather and the crowd while the announcer has no event to comment on.</remarks>
public sealed partial class CommentaryController
{
    /// <summary>Seconds between two remarks on the match, the weather or the crowd.</summary>
    public float inactivityCommentaryCooldown = 20;

    private const float InitialQuietTime = 10; // seconds that count as quiet at the start, so that the first remark comes sooner

    /// <summary>
    /// Limits for remarks on the points of both teams together, in those of a league match. In the second half, DullPoints or fewer are a
    /// low score. LivelyPoints or more are a high score.
    /// </summary>
    private const int DullPoints = 11, LivelyPoints = 18;

    /// <summary>Lead that decides a match, in points of a league match.</summary>
    private const int DecidingDifference = 18;

    private const float HalfTime = 0.5f;

    /// <summary>Percentages of taken seats: the announcer calls the stadium empty up to FewPeople, and full from ManyPeople on.</summary>
    private const int FewPeople = 35, ManyPeople = 90;

    /// <summary>Short codes of the stadiums that are drawn at sunset, unless their level has another time of day.</summary>
    private static readonly string[] sunsetStadiums = ["harbour", "desert", "jungle"];

    private float inactivityTimer = InitialQuietTime;
    private bool weatherComment, crowdComment, neutralComment;

    private void ResetRemarks() =>
        (inactivityTimer, weatherComment, crowdComment, neutralComment) = (InitialQuietTime, false, false, false);

    private void RemarkOnQuietGame()
    {
        if (CurrentGame.Instance.MatchEnded) return;
        inactivityTimer += Clock.Delta;
        if (inactivityTimer <= inactivityCommentaryCooldown) return;
        inactivityTimer = 0;
        InactivityCommentary();
    }

    public void InactivityCommentary()
    {
        var (points, lead, played) = (AllPoints, Lead, CurrentGame.Instance.NormalizedMatchTime);
        var close = played > HalfTime && lead <= ScorePoints.Touchdown;
        if (close && World.CosmeticRandom.NextBool(0.5f)) Say("chat", "closeGame");
        else if (points <= DullPoints && played > HalfTime) Say("chat", "lowScoringGame");
        else if (points >= LivelyPoints && lead >= DecidingDifference) LosingGame();
        else if (points >= LivelyPoints) Say("chat", "highScoringGame");
        else if (played < HalfTime && !weatherComment && WeatherCommentary()) return;
        else if (!crowdComment && CrowdRemark is { } crowd && World.CosmeticRandom.NextBool(0.5f))
            Say("chat", () => { crowdComment = true; return [LineFor(crowd)]; });
        else if (!neutralComment)
        {
            neutralComment = true;
            if (World.CosmeticRandom.NextBool(0.5f)) Say("chat", "neutralGame");
        }
    }

    /// <summary>Comments on a match that is already decided.</summary>
    public void LosingGame() => Say("chat", "losingGame");

    /// <summary>Comments on the weather. Returns false if there are no lines for it.</summary>
    public bool WeatherCommentary()
    {
        var weather = WeatherController.instance?.weatherCondition ?? WeatherCondition.Clear;
        var words = WordsFor(weather, TimeOfDay);
        SoundClip[] lines = [.. Resources.Sounds("weather").Where(line => words.Any(line.Name.Contains))];
        if (lines.Length > 0) Say("chat", () => { weatherComment = true; return [Choose(lines)]; });
        return lines.Length > 0;
    }

    /// <summary>Time of day in the stadium's picture. Default stands for daytime.</summary>
    private static Level.LevelConditions TimeOfDay => MatchConfig.Stadium switch
    {
        { Conditions: Level.LevelConditions.Default } level when sunsetStadiums.Contains(level.ShortCode) => Level.LevelConditions.Evening,
        { Conditions: var time } => time,
        _ => Level.LevelConditions.Default,
    };

    private static string[] WordsFor(WeatherCondition weather, Level.LevelConditions time) => (weather, time) switch
    {
        (WeatherCondition.Snowy, _) => ["snow"],
        (WeatherCondition.Rainy, _) => ["rain", "pouring"],
        (_, Level.LevelConditions.Evening) => ["evening"],
        (_, Level.LevelConditions.Night) => ["night"],
        _ => ["sun", "beautiful", "good"],
    };

    private static string? CrowdRemark => CrowdController.instance?.crowdFillPercentage switch
    {
        >= ManyPeople => "crowdFull",
        <= FewPeople => "crowdEmpty",
        _ => null,
    };
}
