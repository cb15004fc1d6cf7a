namespace FumbleStar;

/// <summary>The game in which somebody wanders: lets its time pass, writes down what he does, and tells what the watches see.</summary>
internal sealed class WanderedGame
{
    private const double MenuFrame = 1 / 30.0, MatchFrame = 1 / 60.0;
    private const double LookAgain = 0.1; // seconds between two looks of the watches
    private const int Remembered = 12;    // presses

    private readonly Queue<string> recent = new();
    private readonly Dictionary<string, WanderFault> faults = [];
    private readonly Action<string>? trace;
    private readonly Watch[] watches;
    private readonly GrowthWatch growth;
    private double nextLook;
    private ulong course = 14695981039346656037;

    public WanderedGame(World world, WallClock wall, Chance chance, Action<string>? trace)
    {
        (World, Wall, Chance, this.trace) = (world, wall, chance, trace);
        watches = [new LogWatch(), new SteeringWatch(), new OutsideWatch(), new StandstillWatch(this), new SelectionWatch(world), new MoneyWatch(), growth = new GrowthWatch(world), Buttons = new ButtonWatch(this)];
    }

    public World World { get; }
    public WallClock Wall { get; }
    public Chance Chance { get; }
    public ButtonWatch Buttons { get; }

    public int Presses { get; private set; }
    public WanderFault[] Faults => [.. faults.Values];

    /// <summary>Short for all that was done and seen.</summary>
    public string Course => $"{course:x16}";

    public static LevelController? Match => LevelController.instance;

    /// <summary>What people would say when they are asked where they are.</summary>
    public string Place
    {
        get
        {
            var scene = World.Scenes.Active.Name;
            var popup = MenuPopupManager.instance?.Front?.Object.Name;
            var where = Match is { } match ? $"{match.GameType} {match.gameState}{(World.Clock.Paused ? " paused" : "")}" : MiniMenuController.instance?.showingMenuAlias;
            return string.Join('/', new[] { scene, where, popup }.Where(static part => part is { Length: > 0 }));
        }
    }

    public void Pass(double seconds)
    {
        for (var end = World.Clock.RealTime + seconds - 1e-6; World.Clock.RealTime < end;)
        {
            World.Web.AwaitAnswers();
            World.Frame(Match is null ? MenuFrame : MatchFrame);
            if (World.Clock.RealTime < nextLook) continue;
            nextLook = World.Clock.RealTime + LookAgain;
            foreach (var watch in watches)
                if (watch.Follow(World.Clock.RealTime) is { } wrong) Tell(watch.GetType().Name, wrong);
        }
    }

    /// <summary>Lets somebody play meanwhile.</summary>
    public void PassPlaying(KeyboardPlayer player, double seconds)
    {
        for (var end = World.Clock.RealTime + seconds; World.Clock.RealTime < end && MatchHands.IsOn;)
        {
            player.Follow();
            Pass(MatchFrame);
        }
    }

    /// <summary>He is at home, and nothing lies over it.</summary>
    public void AtHome() => growth.Visit();

    /// <summary>Writes down what is done next.</summary>
    public void Note(string deed)
    {
        Presses++;
        var line = $"{World.Clock.RealTime:0.0} {deed}";
        trace?.Invoke($"{line}    at {Place}");
        foreach (var letter in $"{line} {Place} {World.Chance.State} {World.ShowChance.State}") course = (course ^ letter) * 1099511628211;
        recent.Enqueue(line);
        while (recent.Count > Remembered) recent.Dequeue();
    }

    /// <summary>Once for each kind and place.</summary>
    public void Tell(string rule, string words)
    {
        var fault = new WanderFault { rule = rule, words = words, place = Place, second = Math.Round(World.Clock.RealTime, 1), presses = [.. recent] };
        if (faults.TryAdd($"{rule} {string.Concat(words.Split('\n')[0].Where(static letter => !char.IsDigit(letter)))} {Place}", fault)) trace?.Invoke($"FAULT {rule}: {words}");
    }

    public void End()
    {
        foreach (var watch in watches) watch.Dispose();
    }
}
