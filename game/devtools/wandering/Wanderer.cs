namespace FumbleStar;

/// <summary>
/// A simulated user, who plays the real game with the real server and presses what is visible, session after session. All random choices
/// follow from the seed. Whatever breaks a rule in the folder "watches" is reported, with the actions before it.
/// </summary>
/// <param name="trace">Called with a line for each action; null for none.</param>
public sealed class Wanderer(int seed, Action<string>? trace = null) : IDisposable
{
    private const int ActionsBetweenHomeVisits = 25; // actions between two visits to the home screen
    private const float HomeFirstShare = 0.7f;       // how often a session begins on the home screen
    private const float LevelUpShare = 0.01f;        // how often the user gets the experience for another level
    private const int Money = 500_000;
    private const int EarlierMatches = 5; // matches that all but newcomers have played before

    private static readonly double[] absences = [60, Mishaps.Hour, 20 * Mishaps.Hour, Mishaps.Day, Mishaps.Day, 3 * Mishaps.Day];

    private readonly SeededRandom chance = new((ulong)seed);
    private readonly Diary diary = new(trace);
    private readonly LogWatch log = new(); // also active while the game opens and closes
    private readonly GhostWatch ghosts = new();
    private readonly ButtonWatch buttons = new();
    private readonly Book[] books = [new MoneyBook(), new ThingsBook(), new NewsBook()];
    private readonly Dictionary<string, int> tried = [];
    private Temper? temper;
    private int evenings, matches;

    /// <summary>Game time of all sessions so far, in seconds.</summary>
    public double Age { get; private set; }

    /// <summary>True if the last session has ended by a power cut. Nothing was saved after that moment.</summary>
    public bool LostPower { get; private set; }

    /// <summary>Seconds until the next session begins.</summary>
    public double Absence { get; private set; }

    /// <param name="took">Real seconds that the simulation has taken.</param>
    public WanderedLife Remember(double took) => new()
    {
        seed = seed, temper = $"{temper}", minutes = Age / 60, speed = Age / took, evenings = evenings, deeds = diary.Deeds, matches = matches, course = diary.Course, faults = diary.Faults,
    };

    /// <summary>Called when the game is closed. Checks that this has logged no errors and left no listeners behind.</summary>
    public void LookBack()
    {
        foreach (var watch in (Watch[])[log, ghosts])
            while (watch.Follow(Age) is { } wrong) Tell(watch.GetType().Name, wrong);
    }

    public void Tell(string rule, string words) => diary.Tell(Age, rule, words, "closed");

    public void Dispose() => log.Dispose();

    /// <summary>Plays one session, until the user closes the game, the power fails or the time is up.</summary>
    /// <param name="world">Has all scenes of the game, and a server in development mode.</param>
    /// <param name="wall">The clock of game and server.</param>
    /// <param name="office">The data that the server has stored.</param>
    /// <param name="longest">Seconds after which the session ends in any case.</param>
    public void Play(World world, WallClock wall, IOfficeFile office, double longest)
    {
        var isNew = temper is null;
        temper ??= Temper.Of(chance);
        world.Screen = temper.Screen;
        var game = new WanderedGame(world, wall, office, chance, diary, log, books, Age);
        var (menu, match) = (new MenuBot(game, temper, tried, buttons), new MatchBot(game, temper));
        var mishaps = new Mishaps(game, temper, match);
        var end = game.End = new EveningEnd(game, temper, longest);
        PlatformServices.Quit = end.Come;
        try
        {
            StartGame(game, isNew);
            if (chance.NextBool(HomeFirstShare)) menu.GoHome();
            for (var deeds = 1; ; deeds++)
            {
                mishaps.Follow();
                if (chance.NextBool(LevelUpShare)) GrantLevel(game);
                if (MatchBot.IsOn) match.Play();
                else menu.Press();
                if (deeds % ActionsBetweenHomeVisits > 0 || MiniMenuController.instance is null) continue;
                mishaps.MendOffice();
                menu.GoHome();
            }
        }
        catch (EveningIsOver)
        {
            LostPower = end.PowerFails;
            Absence = chance.NextBool(0.4f) ? Deadlines.UntilShortlyBefore(wall.GetUtcNow(), chance) : chance.Pick(absences);
            game.Close(LostPower);
        }
        finally
        {
            PlatformServices.Quit = null;
            Age += game.Now;
            evenings++;
            matches += match.Matches;
        }
    }

    /// <summary>
    /// Starts the game with its title. Only in the first session, users who are no newcomers start in the menu and get some progress.
    /// </summary>
    private void StartGame(WanderedGame game, bool isNew)
    {
        game.Note(isNew ? $"{temper}" : "comes back");
        var hasPast = isNew && temper!.Past != Past.Newcomer;
        game.World.Scenes.Load(hasPast ? SceneNames.Menu : GameScenes.First);
        game.Pass(3);
        if (!hasPast) return;
        var office = DataManager.Instance;
        office.UserNotificationManager_OnNewUserStageUpdated(User.KnowsTheGame);
        game.Pass(0.5);
        for (var match = 0; match < EarlierMatches; match++) PlayLeague(game, new Vector2(chance.Range(0, 5), chance.Range(0, 4)));
        if (temper!.Past == Past.Rising) WinPromotions(game, chance.Range(1, 5));
        if (temper.Past == Past.Poor) office.CurrentUser_OnUserBalanceChange(-Money, -Money);
        if (temper.Past != Past.Rich) return;
        office.CurrentUser_OnUserBalanceChange(Money, Money / 10);
        for (var level = 0; level < 12; level++) office.RequestUserLevelUpgrade();
        office.RequestUserUnlockAllItems();
        game.Pass(1);
    }

    private static void GrantLevel(WanderedGame game)
    {
        game.Note("knows enough for another level");
        DataManager.Instance.RequestUserLevelUpgrade();
    }

    /// <summary>Wins matches until one more win leads into a league.</summary>
    private static void WinPromotions(WanderedGame game, int league)
    {
        const int win = 3; // points
        while (CurrentUser.Instance.user?.League?.Score + win < ItemCollection.Instance.Leagues[league].EntryRequirement) PlayLeague(game, new Vector2(2, 0));
    }

    /// <param name="touchdowns">Those of the user (X) and of the opponent (Y).</param>
    private static void PlayLeague(WanderedGame game, Vector2 touchdowns)
    {
        DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
        DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = touchdowns });
        game.Pass(1); // the server takes two equal results within the same second for one
    }
}
