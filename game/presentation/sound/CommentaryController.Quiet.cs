namespace FumbleStar;

/// <remarks>What he says when nothing has happened.</remarks>
public sealed partial class CommentaryController
{
    /// <summary>Seconds between two remarks on the game.</summary>
    public float inactivityCommentaryCooldown = 20;

    private const float FirstQuietTime = 10; // of which so much has passed when a match begins

    /// <summary>Up to so many points in all a game is dull once half of it is over, from so many on it is lively.</summary>
    private const int DullGame = 11, LivelyGame = 18;

    /// <summary>Who is so many points behind has lost.</summary>
    private const int LostGame = 18;

    private const float HalfTime = 0.5f;

    private float inactivityTimer = FirstQuietTime;
    private bool weatherComment, neutralComment;

    private static Level? Place => GameSettings.Instance.GetRecord<Level>(FS2Settings.GAMEPLAY_LEVEL_KEY);

    protected override void OnFrame()
    {
        inactivityTimer += Clock.Delta;
        if (inactivityTimer <= inactivityCommentaryCooldown) return;
        inactivityTimer = 0;
        InactivityCommentary();
    }

    public void InactivityCommentary()
    {
        var game = CurrentGame.Instance;
        var (points, difference, played) = (game.Team1Score + game.Team2Score, Math.Abs(game.Team1Score - game.Team2Score), game.NormalizedMatchTime);
        if (points <= DullGame && played > HalfTime) PlayCommentary("lowScoringGame");
        else if (points >= LivelyGame) PlayCommentary(difference >= LostGame ? "losingGame" : "highScoringGame");
        else if (played < HalfTime && !weatherComment) weatherComment = WeatherCommentary();
        else if (!neutralComment)
        {
            neutralComment = true;
            if (World.ShowChance.Passes(0.5f)) PlayCommentary("neutralGame");
        }
    }

    /// <summary>Returns whether there was something to say, and time for it.</summary>
    public bool WeatherCommentary()
    {
        var words = WordsFor(WeatherController.instance?.weatherCondition ?? WeatherCondition.Clear, Place?.Conditions ?? Level.LevelConditions.Default);
        return HasBreath && PlayAny([.. Resources.Sounds("weather").Where(line => words.Any(line.Name.Contains))]);
    }

    private static string[] WordsFor(WeatherCondition weather, Level.LevelConditions time) => weather switch
    {
        WeatherCondition.Snowy => ["snow"],
        WeatherCondition.Rainy => ["rain", "pouring"],
        _ when time is Level.LevelConditions.Default or Level.LevelConditions.Daytime => ["sun", "beautiful", "good"],
        _ => [], // at night the sky is dark
    };

    /// <summary>Where we are, and who pays for it.</summary>
    private IEnumerator<Wait> IntroductionAnnouncement()
    {
        if (Place is not { } level) yield break;
        var welcomes = Resources.Sounds("stadiumAudioClips").Where(clip => clip.Name.Contains(level.ShortCode, StringComparison.OrdinalIgnoreCase)).ToList();
        if (welcomes.Count == 0) yield break;
        announcer.Say([World.ShowChance.Pick(welcomes)]);
        while (!HasBreath || IsPlayed) yield return Wait.EndOfFrame;
        if (commentaryEnabled) announcer.Say([World.ShowChance.Pick(Resources.Sounds("sponsorAudioClips"))]);
    }
}
