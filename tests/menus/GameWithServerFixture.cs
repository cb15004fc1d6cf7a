using System.Runtime.CompilerServices;
using Engine;
using FumbleStar;
using Orvane.Data;
using Server;

namespace Tests;

/// <summary>The game with its own local server.</summary>
public abstract class GameWithServerFixture : IDisposable
{
    /// <summary>Start time of every test. On some other days a promotion would open before the popup that a test expects.</summary>
    private static readonly DateTime tuesdayNoon = new(2026, 12, 29, 12, 0, 0, DateTimeKind.Local);

    private readonly TemporaryFolder folder = new();
    private readonly bool development;

    private protected readonly LogListener Log = new();
    protected readonly World World = new();
    protected readonly WallClock Wall;
    protected GameServer Server { get; private set; }

    /// <param name="development">Allows the requests of developers, such as free cash.</param>
    protected GameWithServerFixture(bool development = false)
    {
        this.development = development;
        World.Clock.TimeProvider = Wall = new WallClock(tuesdayNoon, World.Clock);
        Server = StartServer();
        RemoteConfig.RestartOwnServer = RestartServer;
        GameScenes.Register(World);
        DevelopmentScenes.Register(World);
    }

    private GameServer StartServer()
    {
        var server = new GameServer(folder.Path, development: development, timeProvider: Wall);
        RemoteConfig.OwnServer = Task.FromResult(server.Address);
        return server;
    }

    private void RestartServer()
    {
        World.Web.AwaitAnswers();
        Server.Dispose();
        Server = StartServer();
    }

    public virtual void Dispose()
    {
        World.Dispose();
        Server.Dispose();
        (RemoteConfig.OwnServer, RemoteConfig.RestartOwnServer) = (null, null);
        Log.Dispose();
        folder.Dispose();
    }

    protected void Frames(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= 1 / 30.0)
        {
            World.Web.AwaitAnswers();
            World.RunFrame(1 / 30.0);
        }
    }

    /// <summary>
    /// Advances the game until the condition holds. After the time limit the test fails with the current scene and screen.
    /// </summary>
    protected void Until(Func<bool> holds, double atMost = 30, [CallerArgumentExpression(nameof(holds))] string? condition = null)
    {
        for (var passed = 0.0; !holds(); passed += 1 / 30.0)
        {
            if (passed >= atMost)
            {
                var scenes = string.Join('+', World.Scenes.Loaded.Select(static scene => scene.Name));
                var screen = MiniMenuController.instance?.TopScreen?.GetType().Name ?? "no screen";
                var errors = string.Join("; ", Log.Errors);
                Assert.Fail($"Not within {atMost} seconds: {condition}. The game is in {scenes}, on {screen}. {errors}");
            }
            Frames(1 / 30.0);
        }
    }

    /// <summary>Sets the user's money, so that tests don't depend on the prices in content/. Needs a development server.</summary>
    protected void SetMoney(int cash, int coins)
    {
        var money = CurrentUser.Instance.user!.Currency!;
        DataManager.Instance.CurrentUser_OnUserBalanceChange(cash - money.Cash, coins - money.Coins);
        Frames(0.3);
    }

    /// <summary>Changes the user's records in the server's database, and lets the game sign in again.</summary>
    protected void ChangeOnServer(Action<RequestContext> change)
    {
        var user = CurrentUser.Instance.user!;
        using (var database = new Database(folder.Path))
            database.Transact(() =>
            {
                var context = database.OpenUser(now: Wall.GetUtcNow().ToUnixTimeSeconds());
                change(context);
                context.Save();
                return 0;
            });
        DataManager.Instance.RequestRelogin();
        Until(() => CurrentUser.Instance.user != user);
        Frames(1);
    }

    /// <summary>Opens a screen of the menu and waits one second.</summary>
    protected T Open<T>() where T : ScreenView, new()
    {
        MiniMenuController.instance!.Open<T>();
        Frames(1);
        return World.FindComponent<T>()!;
    }

    /// <summary>Presses Space repeatedly until all packs are unpacked.</summary>
    protected void Unpack()
    {
        for (var i = 0; i < 300 && ChestController.instance!.PanelShowing; i++)
        {
            World.Input.Push(i % 2 == 0 ? InputEvent.Press(Key.Space) : InputEvent.Release(Key.Space));
            Frames(0.1);
        }
    }
}
