namespace Tools;

/// <summary>
/// A simulated user of the whole game with the real server, in one session after another. Mostly presses visible controls. All random
/// choices follow from the seed. Reports faults, such as those that a <see cref="GameCheck"/> finds, with the actions before them.
/// </summary>
/// <param name="trace">Called with a line for each action; null for none.</param>
public sealed class SimulatedUser(int seed, Action<string>? trace = null) : IDisposable
{
    private const int ActionsBetweenHomeVisits = 25; // actions between two visits to the home screen
    private const float HomeFirstShare = 0.7f;       // share of sessions that begin with a visit to the home screen
    private const float ChampionshipShare = 0.7f;    // share of experienced users who start in a championship
    private const float LevelUpShare = 0.01f;        // probability that the user gets another level before an action
    private const int Money = 500_000;    // rich users get this much cash and a tenth in coins; poor users lose this much cash and coins
    private const int EarlierMatches = 5; // matches that experienced users have already played

    private static readonly double[] absences =
        [60, Disturbances.Hour, 20 * Disturbances.Hour, Disturbances.Day, Disturbances.Day, 3 * Disturbances.Day];

    private readonly SeededRandom chance = new((ulong)seed);
    private readonly ActionLog actionLog = new(trace);
    private readonly ErrorLogCheck errorLog = new(); // also checks what is logged while the game starts and closes
    private readonly ListenerLeakCheck listenerLeaks = new();
    private readonly ButtonCheck buttons = new();
    private readonly ServerComparison[] comparisons =
    [
        new MoneyComparison(), new PossessionComparison(), new NewsComparison(), new ChampionshipComparison(), new ResultComparison(),
        new CareerComparison(), new OpponentComparison(),
    ];
    private readonly Dictionary<string, int> tried = [];
    private UserHabits? habits;
    private int sessions, matches;

    /// <summary>Game time of all sessions so far, in seconds.</summary>
    public double PlayedSeconds { get; private set; }

    /// <summary>True if the last session has ended by a power cut. Nothing was saved after that moment.</summary>
    public bool LostPower { get; private set; }

    /// <summary>Seconds until the next session begins.</summary>
    public double Absence { get; private set; }

    /// <param name="took">Real seconds that the simulation has taken.</param>
    public UserSimulationResult GetResult(double took) => new()
    {
        seed = seed, habits = $"{habits}", minutes = PlayedSeconds / 60, speed = PlayedSeconds / took,
        sessions = sessions, actions = actionLog.ActionCount, matches = matches,
        checksum = actionLog.Checksum, ends = actionLog.Ends, faults = actionLog.Faults,
    };

    /// <summary>Called after the game has closed. Reports errors from closing, and listeners that are left on static events.</summary>
    public void CheckAfterClosing()
    {
        foreach (var check in (GameCheck[])[errorLog, listenerLeaks])
            while (check.FindFault(PlayedSeconds) is { } wrong) ReportFault(check.GetType().Name, wrong);
    }

    public void ReportFault(string rule, string message) => actionLog.AddFault(PlayedSeconds, rule, message, "the closed game");

    public void Dispose() => errorLog.Dispose();

    /// <summary>Plays one session, until the user closes the game, the power fails or the time is up.</summary>
    /// <param name="world">The game's world, with all scenes and a server in development mode.</param>
    /// <param name="wall">The clock of game and server.</param>
    /// <param name="records">The data that the server has stored.</param>
    /// <param name="longest">Longest duration of the session in seconds.</param>
    public void PlaySession(World world, WallClock wall, IServerRecords records, double longest)
    {
        var isNew = habits is null;
        habits ??= UserHabits.PickRandom(chance);
        world.Screen = habits.Screen;
        var session = new SimulatedSession(world, wall, records, chance, actionLog, errorLog, comparisons, PlayedSeconds)
        {
            HasSlowMachine = habits.HasSlowMachine,
        };
        var (menu, match) = (new MenuBot(session, habits, tried, buttons), new MatchBot(session, habits));
        var disturbances = new Disturbances(session, habits, match);
        var end = session.End = new SessionEnd(session, habits, longest);
        PlatformServices.Quit = end.EndNow;
        try
        {
            StartGame(session, isNew);
            if (chance.NextBool(HomeFirstShare)) menu.GoHome();
            for (var actions = 1; ; actions++)
            {
                disturbances.Update();
                if (chance.NextBool(LevelUpShare)) GrantLevel(session);
                if (MatchBot.CanPlay) match.Play();
                else menu.Press();
                if (actions % ActionsBetweenHomeVisits > 0 || MiniMenuController.instance is null) continue;
                disturbances.RestoreServer();
                menu.GoHome();
            }
        }
        catch (SessionEndedException)
        {
            LostPower = end.PowerFails;
            Absence = chance.NextBool(0.4f) ? TimedChanges.PickSecondsUntilChange(wall.GetUtcNow(), chance) : chance.Pick(absences);
            session.Close(LostPower);
        }
        finally
        {
            PlatformServices.Quit = null;
            PlayedSeconds += session.Now;
            sessions++;
            matches += match.Matches;
        }
    }

    /// <summary>
    /// Starts the game with its title screen. Only in the first session of an experienced user, starts in the menu and gives the user some
    /// progress.
    /// </summary>
    private void StartGame(SimulatedSession session, bool isNew)
    {
        session.LogAction(isNew ? "starts the game for the first time" : "starts the game again");
        var hasProgress = isNew && habits!.StartingProgress != StartingProgress.Newcomer;
        session.World.Scenes.Load(hasProgress ? SceneNames.Menu : GameScenes.First);
        session.RunFor(3);
        if (!hasProgress) return;
        var data = DataManager.Instance;
        data.UserNotificationManager_OnNewUserStageUpdated(User.IntroductionDone);
        session.RunFor(0.5);
        for (var match = 0; match < EarlierMatches; match++) PlayLeague(session, new Vector2(chance.Range(0, 5), chance.Range(0, 4)));
        if (habits!.StartingProgress == StartingProgress.NearPromotion) WinPromotions(session, chance.Range(1, 5));
        if (chance.NextBool(ChampionshipShare)) EnterChampionship(session);
        if (habits.StartingProgress == StartingProgress.Poor) data.CurrentUser_OnUserBalanceChange(-Money, -Money);
        if (habits.StartingProgress != StartingProgress.Rich) return;
        data.CurrentUser_OnUserBalanceChange(Money, Money / 10);
        for (var level = 0; level < 12; level++) data.RequestUserLevelUpgrade();
        data.RequestUserUnlockAllItems();
        session.RunFor(1);
    }

    private static void GrantLevel(SimulatedSession session)
    {
        session.LogAction("gets another level");
        DataManager.Instance.RequestUserLevelUpgrade();
    }

    /// <summary>Wins matches until one more win leads to promotion into a league.</summary>
    private static void WinPromotions(SimulatedSession session, int league)
    {
        const int pointsPerWin = 3;
        while (CurrentUser.Instance.user?.League?.Score + pointsPerWin < ItemCollection.Instance.Leagues[league].EntryRequirement)
            PlayLeague(session, new Vector2(2, 0));
    }

    /// <summary>Begins a championship and passes its first stages, often up to a draft. Wins all championships before it.</summary>
    private void EnterChampionship(SimulatedSession session)
    {
        var data = DataManager.Instance;
        data.CurrentUser_OnUserBalanceChange(Money / 100, Money / 1000);
        var last = chance.Pick([0, 1, 2, 2, 2]); // the third championship is the first with a draft
        var championships = ItemCollection.Instance.Championships.OrderBy(static championship => championship.Index);
        foreach (var championship in championships.Take(last + 1))
        {
            data.ChampionshipController_StartChampionship(championship.Id);
            session.RunFor(1);
            var stages = ItemCollection.Instance.ChampionshipStages.Of(championship.Id).ToArray();
            var draft = Array.FindIndex(stages, static stage => (StageType)stage.StageType == StageType.Draft);
            var passed = championship.Index < last ? stages.Length
                : draft > 0 && chance.NextBool(0.8f) ? draft : chance.Range(0, stages.Length);
            foreach (var stage in stages.Take(passed))
            {
                if (stage.IsMatch) Play(session, GameType.Championship, new Vector2(2, 0));
                else if ((StageType)stage.StageType == StageType.Draft) data.DraftMenuController_OnPlayersDrafted([0]);
                else data.ChampionshipController_ContinueChampionship();
            }
            session.RunFor(1);
        }
    }

    private static void PlayLeague(SimulatedSession session, Vector2 touchdowns) => Play(session, GameType.League, touchdowns);

    /// <summary>Sends the result of a match without playing it.</summary>
    /// <param name="touchdowns">Touchdowns of the user (X) and of the opponent (Y).</param>
    private static void Play(SimulatedSession session, GameType type, Vector2 touchdowns)
    {
        DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)type, 1);
        DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = touchdowns });
        session.RunFor(1); // the server treats equal results within a second as one repeated request
    }
}
