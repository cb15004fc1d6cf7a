namespace Tools;

/// <summary>One session of a simulated user. Runs the game frame by frame, and reports broken rules.</summary>
internal sealed class SimulatedSession
{
    private const double MenuFrame = 1 / 30.0, MatchFrame = 1 / 60.0;
    private const int DrawInterval = 10;      // one frame in ten is drawn, to test the code that draws
    private const double CheckInterval = 0.1; // seconds between two checks of the rules

    private static readonly IPainter nullPainter = new NullPainter();

    private readonly ActionLog actionLog;
    private readonly double earlierSeconds; // seconds of all earlier sessions
    private readonly ComponentGrowthCheck growth;
    private readonly LoginDataCheck loginData;
    private readonly GameCheck[] checks;
    private readonly ServerComparison[] comparisons;
    private double nextCheck;
    private DateTimeOffset lastCount; // wall-clock time of the last call of CountEnds

    public SimulatedSession(
        World world, WallClock wall, IServerRecords records, SeededRandom chance, ActionLog actionLog, ErrorLogCheck errorLog,
        ServerComparison[] comparisons, double earlierSeconds)
    {
        (World, WallClock, Random) = (world, wall, chance);
        (this.actionLog, this.comparisons, this.earlierSeconds) = (actionLog, comparisons, earlierSeconds);
        Connection = world.Web.BadConnection = new BadConnection(() => Now);
        (growth, loginData) = (new ComponentGrowthCheck(world), new LoginDataCheck());
        checks =
        [
            errorLog, new ControlledPlayerCheck(), new OutOfBoundsCheck(), new LooseBallCheck(), new StandstillCheck(() => Place),
            new SelectionCheck(world), new HomePageCheck(world), new BalanceCheck(), loginData, growth,
            new PointerTargetCheck(world), new DuplicatePopupCheck(), new KitCheck(world), new EndedOfferCheck(), new TextCheck(world),
            new PlayerMoveCheck(world, team2: false), new PlayerMoveCheck(world, team2: true),
            new MatchButtonCheck(world, team2: false), new MatchButtonCheck(world, team2: true),
            .. VisibilityCheck.CreateAll(),
        ];
        foreach (var comparison in comparisons)
            comparison.BeginSession(world, records, message => ReportFault(comparison.GetType().Name, message));
    }

    public World World { get; }
    public WallClock WallClock { get; }
    public SeededRandom Random { get; }

    /// <summary>The connection to the server, which can be slow and lose answers.</summary>
    public BadConnection Connection { get; }

    public bool HasSlowMachine { get; init; }

    /// <summary>Decides when the session ends; checked after each frame.</summary>
    public SessionEnd? End { get; set; }

    /// <summary>
    /// True if the server was slow, unreachable or lost answers. Becomes false when <see cref="OnHomeScreen"/> makes the game sign in
    /// again.
    /// </summary>
    public bool ServerWasDisturbed { get; set; }

    public double Now => World.Clock.RealTime;

    public static LevelController? Match => LevelController.instance;

    /// <summary>The user's place: the scene, the menu's page or the state of the match, and the front popup.</summary>
    public string Place
    {
        get
        {
            var popup = MenuPopupManager.instance?.TopPopup?.Object.Name;
            var where = Match is { } match
                ? $"{match.GameType} {match.gameState}{(World.Clock.Paused ? " paused" : "")}"
                : MiniMenuController.instance?.showingMenuAlias;
            return string.Join('/', new[] { World.Scenes.Active.Name, where, popup }.Where(static part => part is { Length: > 0 }));
        }
    }

    /// <summary>
    /// Runs the game for some seconds, and checks the rules meanwhile. If there are <paramref name="players"/>, stops early when the match
    /// is over, paused or covered by a popup.
    /// </summary>
    /// <param name="players">The users who play the current match; none for no input.</param>
    public void RunFor(double seconds, params KeyboardPlayer[] players)
    {
        for (var end = Now + seconds - 1e-6; Now < end;)
        {
            if (players.Length > 0 && !MatchBot.CanPlay) return;
            foreach (var player in players) player.SendKeys();
            World.Web.AwaitAnswers();
            World.Painter = World.Clock.FrameCount % DrawInterval == 0 ? nullPainter : null;
            World.RunFrame(HasSlowMachine ? Clock.LongestFrame : Match is null ? MenuFrame : MatchFrame);
            foreach (var check in checks) check.OnFrame();
            End?.ThrowIfOver();
            if (Now < nextCheck) continue;
            nextCheck = Now + CheckInterval;
            CountEnds();
            foreach (var check in checks)
                if (check.FindFault(Now) is { } wrong) ReportFault(check.GetType().Name, wrong);
            foreach (var comparison in comparisons) comparison.OnTick();
        }
    }

    public void RunFor(double seconds) => RunFor(seconds, []);

    /// <summary>
    /// Counts the seasons, championships and promotions that have ended since the last call, unless the clock was changed.
    /// </summary>
    private void CountEnds()
    {
        var (before, now) = (lastCount, World.Clock.Now);
        lastCount = now;
        if (now - before > TimeSpan.FromSeconds(1)) return;
        foreach (var (what, end) in TimedChanges.Ends)
            if (end > before && end <= now) actionLog.CountEnd($"{what} in {TimedChanges.ScreenName}");
    }

    /// <summary>Logs an action of the user, or a disturbance, with the current time and place.</summary>
    public void LogAction(string action) =>
        actionLog.Add(earlierSeconds + Now, action, Place, $"{World.GameRandom.State} {World.CosmeticRandom.State}");

    public void ReportFault(string rule, string message) => actionLog.AddFault(earlierSeconds + Now, rule, message, Place);

    /// <summary>Called before each press in the menu or on a result screen, but not before quick repetitions of the same press.</summary>
    /// <param name="control">The pressed control; null if the user presses a key, or clicks at a random position.</param>
    public void OnPress(Control? control)
    {
        foreach (var comparison in comparisons) comparison.OnPressed(control);
    }

    /// <param name="cut">True after a power cut.</param>
    public void Close(bool cut)
    {
        foreach (var comparison in comparisons) comparison.OnClose(cut);
    }

    /// <summary>
    /// Waits until the game is connected again, and has sent all delayed requests and match results. Reports a fault after a minute.
    /// Returns at once if the simulated connection is slow, or if the game is in its offline menu.
    /// </summary>
    public void AwaitServer()
    {
        const double patience = 60; // seconds until unsent results are reported as a fault
        for (var end = Now + patience; Connection.Delay == 0 && !HasSentAll() && !DataManager.Instance.OfflineMode; RunFor(1))
        {
            if (Now < end) continue;
            ReportFault("ServerIsBack", "the server works again, but the game hasn't sent all match results");
            return;
        }

        bool HasSentAll() => DataManager.Instance is { Connected: true, CurrentDataProvider: { LoggedIn: true } }
            && UnconfirmedMatchEnds.All.Count == 0 && Connection.PendingCount == 0;
    }

    /// <summary>
    /// Runs the checks that need the home screen, unless the server's answers are delayed. Sometimes lets the game sign in again. Called
    /// when no popup covers the home screen.
    /// </summary>
    public void OnHomeScreen()
    {
        const float signInShare = 0.3f; // probability that the game is now minimised for so long that it must sign in again
        if (Connection.Delay > 0) return; // comparisons would fail, as some requests may still be unanswered
        growth.OnHomeScreen();
        foreach (var comparison in comparisons) comparison.OnHomeScreen();
        if (!Random.NextBool(signInShare)) return;
        LogAction("minimises the game until it must sign in again");
        if (!ServerWasDisturbed) loginData.BeforeLogin(); // after lost answers, the login may bring other data
        ServerWasDisturbed = false;
        Minimise(World.FindComponent<MainMenuController>()!.appSuspendedTimeout + 1);
        RunFor(3);
        loginData.Cancel();
    }

    /// <summary>Minimises and restores the game, without any frame in between.</summary>
    /// <param name="seconds">How far the system's clock advances meanwhile.</param>
    public void Minimise(double seconds)
    {
        World.PauseApplication(true);
        AdvanceClock(seconds);
        World.PauseApplication(false);
    }

    /// <summary>
    /// Changes the system's clock. First awaits the server's answers. Otherwise, it would be left to chance whether earlier requests are
    /// handled at the old or the new time.
    /// </summary>
    /// <param name="seconds">Seconds to add; negative to set the clock back.</param>
    public void AdvanceClock(double seconds)
    {
        World.Web.AwaitAnswers();
        WallClock.Advance(seconds);
    }

    private sealed class NullPainter : IPainter
    {
        void IPainter.Paint(DrawList list) { }
    }
}
