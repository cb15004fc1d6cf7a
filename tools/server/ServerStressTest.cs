using System.Diagnostics;
using System.Text;
using Server;

namespace Tools;

/// <summary>Stress test of the local server: crashes, malformed requests, and high load.</summary>
public sealed class ServerStressTest : IDisposable
{
    private const int Touchdowns = 3; // touchdowns of the user in each match

    private readonly TemporaryFolder folder = new();
    private readonly ServerClient client;
    private readonly SeededRandom chance;
    private ServerProcess server;

    public ServerStressTest(int seed = 1)
    {
        chance = new SeededRandom((ulong)seed);
        server = new ServerProcess(folder.Path);
        client = new ServerClient(server.Address);
        client.Login();
    }

    public double Megabytes => server.Megabytes;

    /// <summary>
    /// Number of matches whose result the server has confirmed. Without an answer, the client sends the result again, as the game does.
    /// </summary>
    public int ConfirmedMatches { get; private set; }

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
        folder.Dispose();
    }

    // --- Crashes ---

    /// <summary>Kills the server several times while the client sends matches, and restarts it with the same port and folder.</summary>
    public void Kill(int times)
    {
        for (var kill = 0; kill < times; kill++)
        {
            var killing = Task.Delay(chance.Range(0, 60)).ContinueWith(_ => server.Kill());
            while (!killing.IsCompleted) Play(() => { killing.Wait(); Reopen(); });
            if (killing.IsCompletedSuccessfully && !IsOpen()) Reopen();
        }
    }

    private bool IsOpen()
    {
        try { return client.Post("Check.php") == "a"; }
        catch (HttpRequestException) { return false; }
    }

    private void Reopen()
    {
        var port = server.Port;
        server.Dispose();
        server = new ServerProcess(folder.Path, port);
    }

    /// <param name="repair">Called if there was no answer, to restart the server. The client then goes on with the match.</param>
    public void Play(Action repair)
    {
        Try(() => client.SendEvent(EventID.MatchStart, (int)GameType.League, 1), repair);
        var end = client.AdvanceTime();
        var counts = $"{Touchdowns},0,1,0,1,{(int)GameType.League},1";
        while (!Try(() => client.SendEvent(EventID.MatchEnd, 1, "100,80,40,20,9,5,2,1", counts, end), repair)) { }
        ConfirmedMatches++;
    }

    private static bool Try(Action request, Action repair)
    {
        try
        {
            request();
            return true;
        }
        catch (HttpRequestException)
        {
            repair();
            return false;
        }
    }

    /// <summary>
    /// Sum of differences between the confirmed matches and the server's tables. 0 if no match was lost or counted twice.
    /// </summary>
    public int CountDiscrepancies()
    {
        client.Login();
        var stats = client.One<Stats>("UserStats");
        var counted = client.All<UserAchievement>("UserAchievement")
            .First(static row => row.GoalCondition == (int)Goal.Condition.Touchdowns).Value;
        return Math.Abs(stats.LeagueGames - ConfirmedMatches) + Math.Abs(stats.LeaguePoints - ConfirmedMatches * 3)
            + Math.Abs(stats.Touchdowns - ConfirmedMatches * Touchdowns) + Math.Abs(counted - ConfirmedMatches * Touchdowns);
    }

    // --- Malformed requests ---

    private static readonly string[] Paths =
    [
        "SetEventData.php", "SetEventData.php", "SetEventData.php", "SetEventData.php?eventIDPOST=305",
        "ChangeTeamName.php", "Login.php", "Authenticate.php", "", $"../{Database.FileName}",
    ];
    private static readonly string[] Fields =
    [
        "userIDPOST", "eventIDPOST", "eventDataPOST", "eventData2POST", "eventData3POST", "ClientDateTime",
        "firstNamePOST", "DeviceId", "UserId", "ModelTimestamps",
    ];

    private static readonly string[] Values =
    [
        "", "-1", "0", "1", "2", "5", "14", "17", "18", "99999999999999999999", "2147483647", "-2147483648", "NaN",
        "1e30,1e30,1e30,1e30,1e30,1e30,1e30,1e30", "1,2,3,1,1,1,1,1,1", ",,,", "1,2", "5,6,7,8,9,10,11,12,13,14",
        "rookie-pack", "elite-pack", "'; DROP TABLE Account; --", "{\"TableName\":\"User\"}", "2024-03-09T14:05:07+01:00",
        "9999-12-31T23:59:59-14:00", "Player=0,XP=-5,Team=x", "\0\ud83e;\\", new('x', 3000),
    ];

    /// <summary>Sends malformed requests, most of them for a user who is logged in.</summary>
    /// <returns>Number of requests that made the server fail, instead of being refused.</returns>
    public int SendInvalidRequests(int requests)
    {
        var failures = 0;
        for (var i = 0; i < requests; i++)
        {
            List<string> fields = chance.NextBool(0.8f)
                ? ["userIDPOST", $"{client.Id}", "eventIDPOST", $"{(int)chance.Pick(Enum.GetValues<EventID>())}"]
                : [];
            if (fields is [.., "300"]) continue; // event 300 deletes the user
            for (var more = chance.Range(0, 5); more > 0; more--) fields.AddRange([chance.Pick(Fields), chance.Pick(Values)]);
            var path = chance.Pick(Paths);
            var answer = chance.NextBool(0.1f) ? client.PostRaw(path, RandomBytes()) : client.Post(path, [.. fields]);
            if (answer.Contains("internal server error")) failures++;
        }
        client.Login(); // checks that the server can still send the user's data
        return failures;
    }

    private byte[] RandomBytes()
    {
        var bytes = Enumerable.Range(0, chance.Range(0, 400)).Select(_ => (byte)chance.Range(0, 256));
        return [.. bytes, .. Encoding.ASCII.GetBytes("&eventIDPOST=%")];
    }

    // --- Load ---

    /// <summary>Sends events one after another, in the mix that games send around matches.</summary>
    /// <returns>The response times in milliseconds, in ascending order.</returns>
    public double[] MeasureResponseTimes(int events)
    {
        var times = new double[events];
        for (var i = 0; i < events; i++)
        {
            var began = Stopwatch.GetTimestamp();
            switch (i % 12)
            {
                case 0: Ask(EventID.GameType, 1, 1); break;
                case 1: Ask(EventID.RequestOpponent, 1, 0); break;
                case 2: Ask(EventID.MatchStart, 1, 1); break;
                case 8: Ask(EventID.NotificationAcknowledged, i / 12 + 1); break;
                case 9: Ask(EventID.MatchEnd, i % 24 < 12 ? 1 : 2, "100,80,40,20,9,5,2,1", "3,0,1,0,1,1,1"); break;
                case 10: Ask(EventID.RequestLeagueStatus); break;
                case 11: Ask(EventID.RequestDailyDeals); break;
                default: Ask(i % 2 == 0 ? EventID.Player1Scored : EventID.CoinPickup, 1, 1); break;
            }
            times[i] = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        Array.Sort(times);
        return times;

        void Ask(EventID id, int first = -1, object? second = null, string? counts = null) =>
            client.Post("SetEventData.php", client.Fields(id, first, second, counts));
    }
}
