namespace FumbleStar;

/// <summary>
/// What the announcer says to a match: a line for whatever has just happened, some with the name of who did it, and between them a
/// word about the game, the weather and the stadium. The lines for each occasion stand in content/sounds/voices under its name.
/// <list type="number">
/// <item>Wake: hears who takes the ball</item>
/// <item>Start: announces the stadium</item>
/// <item>Frame: now and then has something to say about the game</item>
/// </list>
/// </summary>
public sealed partial class CommentaryController : Component
{
    /// <summary>How often a hit, a touchdown or a field goal is told with a name.</summary>
    private const float NameChance = 0.4f;

    /// <summary>How often a touchdown is announced before the remark on a game with few or many points.</summary>
    private const float TouchdownFirstChance = 0.75f;

    private const float TouchdownPause = 0.25f;

    /// <summary>Up to so many points in all, a touchdown is the first; after this share of the match it has been a long wait.</summary>
    private const int FirstTouchdown = 7;
    private const float LongWait = 0.4f;

    private const int ManyPoints = 20;
    private const int BigDifference = 13;

    private static CommentaryController? present;

    public static CommentaryController? instance => present.OrNull();

    // --- Chosen where the scene is built ---

    /// <summary>Off when all has been said.</summary>
    public bool commentaryEnabled = true;

    /// <summary>Occasions for which he breaks off whatever he is saying.</summary>
    public HashSet<string> interrupting =
    [
        "touchdown", "touchdownLowScoringGame", "touchdownHighScoringGame", "fieldGoal", "interception", "gameTimeSuddenDeath",
        "bigVictory", "smallVictory", "bigDefeat", "smallDefeat", "draw",
    ];

    /// <summary>What is soon old news: he tells it without drawing breath, but finishes his sentence.</summary>
    public HashSet<string> pressing =
    [
        "gameTimeThirdQuarter", "gameTimeFourthQuarter",
        "gameTime60SecondsLeft", "gameTime45SecondsLeft", "gameTime30SecondsLeft", "gameTime10SecondsLeft",
    ];

    public bool allowGlobalInterruption; // for everything
    public bool playerPossessionAnnouncements = true;
    public bool stadiumAnnouncementOnStart = true;
    public CommentarySelectionMethod clipSelectionMethod = CommentarySelectionMethod.RandomLeastPlayed;

    // Real seconds of silence before any other remark:
    public float breath = 6;         // while the ball is in play
    public float shortBreath = 4;    // else

    private readonly HashSet<string> saidOnce = [];
    private Routine? introduction;
    private Announcer announcer = null!;
    private LineChoice choice = null!;

    protected override void OnWake()
    {
        if (instance is null) present = this;
        announcer = Object.AddComponent<Announcer>();
        choice = new LineChoice(World.ShowChance);
        GameplayController.OnBallCaught += LevelController_OnBallCaught;
    }

    protected override void OnStart()
    {
        if (SceneSound.InTutorial) playerPossessionAnnouncements = false;
        Begin();
    }

    private void Begin()
    {
        if (stadiumAnnouncementOnStart) RestartRoutine(ref introduction, IntroductionAnnouncement());
    }

    /// <summary>Another match begins in the same place.</summary>
    public void Reset()
    {
        commentaryEnabled = true;
        saidOnce.Clear();
        (inactivityTimer, weatherComment, neutralComment) = (FirstQuietTime, false, false);
        Begin();
    }

    protected override void OnDestroy() => GameplayController.OnBallCaught -= LevelController_OnBallCaught;

    // --- Kicks, throws, runs ---

    public void KickOff() => PlayCommentary("kickoff");
    public void BigPunt() => PlayCommentary("bigPunt");
    public void SmallPunt() => PlayCommentary("smallPunt");
    public void RocketKick() => PlayCommentary("rocketKick");
    public void ChargingThrow() => PlayCommentary("chargingThrow");
    public void Throwing() => PlayCommentary("throwing");
    public void ThrowCaught() => PlayCommentary("throwCaught");
    public void Interception() => PlayCommentary("interception");

    private void LevelController_OnBallCaught(PlayerController catcher)
    {
        if (!playerPossessionAnnouncements || catcher.player is not { } player || !HasBreath) return;
        if (GetPlayerClip(player) is { } name) announcer.Say([name]);
    }

    // --- Hits ---

    public void Tackle(Player? tackler, Player? tacklee)
    {
        if (!HasBreath) return;
        if (World.ShowChance.Passes(NameChance)) PlayCommentaryAppendPlayer("tackleAppendByTackler", "byClips", tackler);
        else if (World.ShowChance.Passes(NameChance)) PlayCommentaryAppendPlayer("tackleAppendOnTacklee", "onClips", tacklee);
        else PlayCommentary("tackle");
    }

    // --- Scores ---

    public void TouchDown(Player? player)
    {
        var game = CurrentGame.Instance;
        var points = game.Team1Score + game.Team2Score;
        if (World.ShowChance.Passes(NameChance)) PlayCommentaryAppendPlayer("touchdownAppendByPlayer", "byClips", player);
        else if (points <= FirstTouchdown && game.NormalizedMatchTime > LongWait) PlayTouchdownAnd("touchdownLowScoringGame");
        else if (points <= ManyPoints) PlayCommentary("touchdown");
        else PlayTouchdownAnd("touchdownHighScoringGame");
    }

    private void PlayTouchdownAnd(string remark)
    {
        if (World.ShowChance.Passes(TouchdownFirstChance)) announcer.Say([LineFor("touchdown"), LineFor(remark)], TouchdownPause);
        else PlayCommentary(remark);
    }

    public void FieldGoal(Player? player)
    {
        if (World.ShowChance.Passes(NameChance)) PlayCommentaryAppendPlayer("fieldGoal", "byClips", player);
        else PlayCommentary("fieldGoal");
    }

    // --- Time, and the end ---

    /// <param name="timeLeft">Seconds of play.</param>
    /// <param name="quarter">The one that has begun, 1 to 4, or 5 for sudden death; −1 in the frames between.</param>
    public void GameTime(float timeLeft, int quarter)
    {
        if (MilestoneAt(timeLeft, quarter) is { } milestone) PlayOnce(milestone);
    }

    private static string? MilestoneAt(float timeLeft, int quarter) => (quarter, timeLeft) switch
    {
        (3, _) => "gameTimeThirdQuarter",
        (4, _) => "gameTimeFourthQuarter",
        (5, _) => "gameTimeSuddenDeath",
        (-1, > 9 and <= 10) => "gameTime10SecondsLeft",
        (-1, > 29 and <= 30) => "gameTime30SecondsLeft",
        (-1, > 44 and <= 45) => "gameTime45SecondsLeft",
        (-1, > 59 and <= 60) => "gameTime60SecondsLeft",
        _ => null,
    };

    public void SuddenDeath() => PlayOnce("gameTimeSuddenDeath");

    /// <summary>If he has no time for it now, it is over.</summary>
    private void PlayOnce(string occasion)
    {
        if (saidOnce.Add(occasion)) PlayCommentary(occasion);
    }

    /// <param name="scoreDifference">By how much the user's team is ahead.</param>
    public void Victory(int scoreDifference) => PlayLast(scoreDifference < BigDifference ? "smallVictory" : "bigVictory");

    /// <param name="scoreDifference">By how much it is behind.</param>
    public void Defeat(int scoreDifference) => PlayLast(scoreDifference < BigDifference ? "smallDefeat" : "bigDefeat");

    public void Draw() => PlayCommentary("draw");

    private void PlayLast(string occasion)
    {
        PlayCommentary(occasion);
        commentaryEnabled = false;
    }

    // --- Speaking ---

    /// <summary>Says a line for the occasion, if this is the time for it. Returns whether he does.</summary>
    private bool PlayCommentary(string occasion) => HasTimeFor(occasion) && PlayAny(Resources.Sounds(occasion));

    private bool HasTimeFor(string occasion) => interrupting.Contains(occasion) || pressing.Contains(occasion) && !announcer.IsSpeaking || HasBreath;

    private bool HasBreath => allowGlobalInterruption || announcer.Silence >= (IsPlayed ? breath : shortBreath);

    private static bool IsPlayed => LevelController.instance is { gameState: GameplayController.GameState.playing };

    private bool PlayAny(IReadOnlyList<SoundClip> lines)
    {
        if (!commentaryEnabled || choice.Choose(lines, clipSelectionMethod) is not { } line) return false;
        announcer.Say([line]);
        return true;
    }

    /// <summary>"Flattened", "by", "Waffle": this is said in any case.</summary>
    private void PlayCommentaryAppendPlayer(string occasion, string joiningWords, Player? player)
    {
        if (!SceneSound.InTutorial) announcer.Say([LineFor(occasion), World.ShowChance.Pick(Resources.Sounds(joiningWords)), GetPlayerClip(player)]);
    }

    private SoundClip? LineFor(string occasion) => choice.Choose(Resources.Sounds(occasion), clipSelectionMethod);

    /// <summary>A surname, which may be recorded in several moods: WAFFLE, WAFFLE_2.</summary>
    private SoundClip? GetPlayerClip(Player? player)
    {
        if (player is null || SceneSound.InTutorial) return null;
        var spoken = Resources.Sounds("playerAudioClips").Where(clip => SaysOnly(clip.Name, player.SecondName)).ToList();
        return spoken.Count == 0 ? null : World.ShowChance.Pick(spoken);
    }

    private static bool SaysOnly(string clip, string name) =>
        clip.StartsWith(name, StringComparison.OrdinalIgnoreCase) && (clip.Length == name.Length || clip[name.Length] == '_');
}
