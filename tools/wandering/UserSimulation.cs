using System.Collections.Concurrent;
using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using Server;

namespace Tools;

/// <summary>Simulates a user of the whole game, without a window, with a new server and new files.</summary>
public static class UserSimulation
{
    /// <summary>All simulations begin on the same Friday morning, on the first day of a promotion in the store.</summary>
    private static readonly DateTime begins = new(2026, 12, 4, 9, 0, 0, DateTimeKind.Local);

    /// <param name="trace">Called with a line for each action; null for none.</param>
    public static UserSimulationResult Play(int seed, double minutes, Action<string>? trace = null)
    {
        var began = Stopwatch.GetTimestamp();
        using var user = new SimulatedUser(seed, trace);
        using var disk = new SimulatedDisk();
        LocalStore.Preferences.SetString(DataProvider.PLAYER_PREF_DEVICEID_KEY, $"user-{seed}"); // seeds the server's random numbers
        LocalStore.Preferences.Flush();
        try
        {
            for (DateTimeOffset now = begins; user.PlayedSeconds < minutes * 60; now = now.AddSeconds(user.Absence))
            {
                now = PlaySession(user, disk, seed, now, minutes * 60 - user.PlayedSeconds);
                user.CheckAfterClosing();
                disk.RestartAfterPowerLoss();
            }
        }
        catch (Exception fault) // reported as a fault, so that other simulated users go on
        {
            user.ReportFault("Crash", $"{fault}");
        }
        return user.GetResult(Stopwatch.GetElapsedTime(began).TotalSeconds);
    }

    /// <returns>The time at which the session ends.</returns>
    private static DateTimeOffset PlaySession(SimulatedUser user, SimulatedDisk disk, int seed, DateTimeOffset begins, double longest)
    {
        using var world = new World();
        var wall = new WallClock(begins, world.Clock);
        world.Clock.TimeProvider = wall;
        var server = StartServer();
        var records = new ServerRecords(server);
        RemoteConfig.RestartOwnServer = () =>
        {
            world.Web.AwaitAnswers(); // otherwise chance would decide whether the last requests arrive
            server.Dispose();
            records.Follow(server = StartServer());
        };
        try
        {
            world.Seed((long)(seed + user.PlayedSeconds));
            GameScenes.Register(world);
            user.PlaySession(world, wall, records, longest);
            if (user.LostPower) disk.LosePower();
            return wall.GetUtcNow();
        }
        finally
        {
            world.Dispose(); // the game must close before the server
            (RemoteConfig.OwnServer, RemoteConfig.RestartOwnServer) = (null, null);
            server.Dispose();
        }

        GameServer StartServer()
        {
            var started = new GameServer(LocalStore.Folder, development: true, timeProvider: wall);
            RemoteConfig.OwnServer = Task.FromResult(started.Address);
            return started;
        }
    }
}

/// <summary>Gives the monkey test access to the users and payments in the local server's database.</summary>
public sealed class ServerRecords : IServerRecords
{
    private GameServer server;
    // Payments that the monkey test has not checked yet. The server adds them from its own threads.
    private readonly ConcurrentQueue<Payment> payments = new();

    public ServerRecords(GameServer server) => Follow(server);

    /// <summary>Reads from another server from now on, as after a restart.</summary>
    [MemberNotNull(nameof(server))]
    public void Follow(GameServer server) => (this.server, server.OnPayment) = (server, payments.Enqueue);

    public User? Find(int id) => server.Find(id);
    public bool TryTakePayment([NotNullWhen(true)] out Payment? payment) => payments.TryDequeue(out payment);
}
