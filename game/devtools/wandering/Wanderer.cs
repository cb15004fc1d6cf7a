namespace FumbleStar;

/// <summary>
/// Somebody who lives in the real game, with the real office, and presses what he sees, evening after evening. All that he is, does and meets
/// comes from his seed. Whatever breaks one of the rules in the folder watches is told, with what he has done before.
/// </summary>
/// <param name="trace">Hears of all that he does.</param>
public sealed class Wanderer(int seed, Action<string>? trace = null)
{
    private const int StaysOut = 25; // deeds, until he goes home once more
    private const int Money = 500_000;
    private const int Matches = 5;   // that a regular has played already

    private readonly Chance chance = new((ulong)seed);
    private readonly Diary diary = new(trace);
    private readonly Dictionary<string, int> tried = [];
    private readonly WanderedLife life = new() { seed = seed };
    private Temper? temper;

    /// <summary>How long he lives already, in seconds of the game's clock.</summary>
    public double Age { get; private set; }

    /// <summary>Seconds until he comes back on another evening.</summary>
    public double Absence() => chance.Pick([60, 3600, 20 * 3600, 24 * 3600, 24 * 3600, 3 * 24 * 3600]);

    public WanderedLife Life
    {
        get
        {
            (life.temper, life.minutes, life.deeds, life.course, life.faults) = ($"{temper}", Age / 60, diary.Deeds, diary.Course, diary.Faults);
            return life;
        }
    }

    /// <summary>Spends an evening, until he closes the game, wherever he is then.</summary>
    /// <param name="world">With all scenes of the game, and an office that grants wishes.</param>
    /// <param name="wall">The clock of both.</param>
    /// <param name="longest">Seconds.</param>
    public void Play(World world, WallClock wall, double longest)
    {
        var isNew = temper is null;
        temper ??= Temper.Of(chance);
        world.Screen = temper.Screen;
        using var game = new WanderedGame(world, wall, chance, diary, Age);
        var (menu, match, mishaps) = (new MenuHands(game, temper, tried), new MatchHands(game, temper), new Mishaps(game, temper));
        var end = Math.Min(longest, chance.Range(300f, 1500f));
        PlatformServices.Quit = () => end = 0;
        Arrive(game, isNew);
        for (var deeds = 1; game.Now < end; deeds++)
        {
            mishaps.Follow();
            if (MatchHands.IsOn) match.Play();
            else menu.Press();
            if (deeds % StaysOut > 0 || MiniMenuController.instance is null) continue;
            mishaps.MendOffice();
            menu.GoHome();
        }
        mishaps.MendOffice();
        PlatformServices.Quit = null;
        Age += game.Now;
        life.evenings++;
        life.matches += match.Matches;
    }

    /// <summary>The game begins with its title, and for newcomers with the lesson. On their first evening, others have come some way already.</summary>
    private void Arrive(WanderedGame game, bool isNew)
    {
        game.Note(isNew ? $"{temper}" : "comes back");
        var hasPast = isNew && temper!.Past != Past.Newcomer;
        game.World.Scenes.Load(hasPast ? GameScenes.Menu : GameScenes.First);
        game.Pass(3);
        if (!hasPast) return;
        var office = DataManager.Instance;
        office.UserNotificationManager_OnNewUserStageUpdated(User.KnowsTheGame);
        game.Pass(0.5);
        for (var match = 0; match < Matches; match++)
        {
            office.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            office.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = new Vector2(chance.Range(0, 5), chance.Range(0, 4)) });
            game.Pass(0.2);
        }
        if (temper!.Past == Past.Poor) office.CurrentUser_OnUserBalanceChange(-Money, -Money);
        if (temper.Past != Past.Rich) return;
        office.CurrentUser_OnUserBalanceChange(Money, Money / 10);
        for (var level = 0; level < 12; level++) office.RequestUserLevelUpgrade();
        office.RequestUserUnlockAllItems();
        game.Pass(1);
    }
}
