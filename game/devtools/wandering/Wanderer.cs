using System.Diagnostics;

namespace FumbleStar;

/// <summary>
/// Somebody who lives in the real game, with the real office, and presses what he sees. All that he is, does and meets comes from his seed.
/// Whatever breaks one of the rules in the folder watches is told, with what he has done before.
/// </summary>
public sealed class Wanderer
{
    private const int StaysOut = 60; // presses, until he goes home once more
    private const int Money = 500_000;

    private readonly WanderedGame game;
    private readonly Temper temper;
    private readonly MenuHands menu;
    private readonly MatchHands match;
    private readonly Mishaps mishaps;

    private Wanderer(World world, WallClock wall, Chance chance, Action<string>? trace)
    {
        game = new WanderedGame(world, wall, chance, trace);
        temper = Temper.Of(chance);
        (menu, match, mishaps) = (new MenuHands(game, temper), new MatchHands(game, temper), new Mishaps(game, temper));
        world.Screen = temper.Screen;
    }

    /// <param name="world">With all scenes of the game, and an office that grants wishes.</param>
    /// <param name="wall">The clock of both.</param>
    /// <param name="trace">Hears of every press.</param>
    public static WanderedLife Live(World world, WallClock wall, int seed, double minutes, Action<string>? trace = null)
    {
        var began = Stopwatch.GetTimestamp();
        var wanderer = new Wanderer(world, wall, new Chance((ulong)seed), trace);
        wanderer.Live(minutes * 60);
        var game = wanderer.game;
        return new WanderedLife
        {
            seed = seed, temper = $"{wanderer.temper}", minutes = world.Clock.RealTime / 60, speed = world.Clock.RealTime / Stopwatch.GetElapsedTime(began).TotalSeconds,
            presses = game.Presses, matches = wanderer.match.Matches, course = game.Course, faults = game.Faults,
        };
    }

    private void Live(double seconds)
    {
        try
        {
            Arrive();
            for (var presses = 1; game.World.Clock.RealTime < seconds; presses++)
            {
                mishaps.Follow();
                if (MatchHands.IsOn) match.Play();
                else menu.Press();
                if (presses % StaysOut > 0 || MiniMenuController.instance is null) continue;
                mishaps.MendOffice();
                menu.GoHome();
            }
        }
        finally
        {
            game.End();
        }
    }

    /// <summary>Newcomers begin with the title and the lesson; others are in the menu, and have what they have.</summary>
    private void Arrive()
    {
        game.Note($"{temper}");
        game.World.Scenes.Load(temper.Past == Past.Newcomer ? GameScenes.First : GameScenes.Menu);
        game.Pass(3);
        if (temper.Past == Past.Newcomer) return;
        var office = DataManager.Instance;
        office.UserNotificationManager_OnNewUserStageUpdated(User.KnowsTheGame);
        game.Pass(0.5);
        for (var match = 0; match < 5; match++)
        {
            office.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            office.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = new Vector2(game.Chance.Range(0, 5), game.Chance.Range(0, 4)) });
            game.Pass(0.2);
        }
        if (temper.Past == Past.Poor) office.CurrentUser_OnUserBalanceChange(-Money, -Money);
        if (temper.Past != Past.Rich) return;
        office.CurrentUser_OnUserBalanceChange(Money, Money / 10);
        for (var level = 0; level < 12; level++) office.RequestUserLevelUpgrade();
        office.RequestUserUnlockAllItems();
        game.Pass(1);
    }
}
