using Desktop;
using Engine;
using FumbleStar;
using Orvane.Data;
using Server;

namespace Tests;

/// <summary>A local server in development mode, and a client that sends it HTTP requests as the game would.</summary>
public abstract class ServerFixture : IDisposable
{
    protected const int HourSeconds = 3600, DaySeconds = 24 * HourSeconds;

    private protected readonly TemporaryFolder folder = new();
    private readonly DateTimeOffset began = DateTimeOffset.UtcNow;
    private readonly WallClock wall;
    protected GameServer server;
    protected ServerClient client;

    protected ServerFixture()
    {
        wall = new WallClock(began);
        server = new GameServer(folder.Path, development: true, timeProvider: wall);
        client = new ServerClient(server.Address);
        client.Login();
    }

    public virtual void Dispose()
    {
        client.Dispose();
        server.Dispose();
        folder.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Restarts the server with the same users, and logs in again.</summary>
    protected void Reopen(int ahead = 0, bool development = true)
    {
        var (password, time) = (client.Password, client.Time);
        client.Dispose();
        server.Dispose();
        Ahead = ahead;
        server = new GameServer(folder.Path, development: development, timeProvider: wall);
        // Without its time, an end of a match might repeat an earlier one.
        client = new ServerClient(server.Address) { Password = password, Time = time };
        client.Login();
    }

    /// <summary>Sets the server's clock to this many seconds after the start of the test.</summary>
    protected int Ahead { set => wall.Advance((began - wall.GetUtcNow()).TotalSeconds + value); }

    protected (int Cash, int Coins) Money => (client.Money.Cash, client.Money.Coins);

    protected void Earn(int cash, int coins) => client.SendEvent(EventID.UserBalanceChange, cash, coins);

    /// <summary>Plays a match that ends with three touchdowns to one, or one to three.</summary>
    protected void Play(GameType type = GameType.League, bool win = true, int stadium = 1)
    {
        client.SendEvent(EventID.GameType, (int)type, stadium);
        client.SendEvent(EventID.RequestOpponent, (int)type, 0);
        client.SendEvent(EventID.MatchStart, (int)type, stadium);
        End(win: win);
    }

    /// <summary>Wins league matches until a condition is met. Returns their number.</summary>
    protected int PlayUntil(Func<bool> condition)
    {
        var matches = 0;
        for (; !condition(); matches++)
        {
            Assert.True(matches < 100, "The condition isn't met after 100 matches.");
            Play();
        }
        return matches;
    }

    /// <summary>Sends the result of a match.</summary>
    protected string End(DateTimeOffset? at = null, bool win = true) =>
        client.SendEvent(EventID.MatchEnd, win ? 1 : 2, "100,80,40,20,9,5,2,1", win ? "3,0,1,0,1" : "1,0,3,0,1", at);
}
