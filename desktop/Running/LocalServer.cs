using System.Security.Cryptography;
using Engine;
using FumbleStar;
using Orvane.Data;
using Server;

namespace Desktop;

/// <summary>
/// The local server, which runs in the game's process if no other server is configured. It starts after the first frame, so that the user
/// sees something at once, and closes with the game. If it can't start or stops answering, the game requests a restart.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private const string Password = DataProvider.PLAYER_PREF_PASSWORD_KEY;

    private Task<GameServer>? server;
    private string lastError = "";
    private readonly string device = LocalStore.Preferences.GetString(DataProvider.PLAYER_PREF_DEVICEID_KEY, SystemInfo.DeviceId);
    private readonly TimeProvider? wall;

    /// <param name="wall">The clock for date and time of day; null for the system's clock.</param>
    public LocalServer(TimeProvider? wall = null)
    {
        this.wall = wall;
        if (RemoteConfig.HasServer) return;
        Prepare(CreateServer);
        RemoteConfig.RestartOwnServer = Restart;
    }

    private void Prepare(Func<GameServer> start)
    {
        server = new Task<GameServer>(start);
        RemoteConfig.OwnServer = server.ContinueWith(static server => server.Result.Address);
    }

    private GameServer CreateServer()
    {
        GameServer? opened = null;
        try
        {
            var secret = RandomNumberGenerator.GetHexString(32);
            opened = new GameServer(LocalStore.Folder,
                development: BuildSettings.IsDevelopment, pathPrefix: $"/{secret}", timeProvider: wall);
            // The stored password may be damaged, outdated or from another machine. A new one keeps the user's progress accessible.
            if (opened.RenewPassword(device, LocalStore.Secrets.Get(Password) ?? "") is { } renewed)
                LocalStore.Secrets.Set(Password, renewed);
            return opened;
        }
        catch (Exception fault)
        {
            opened?.Dispose();
            if (fault.Message != lastError) EngineLog.Error($"The game's server can't start. {fault.Message}");
            lastError = fault.Message; // Restarts often fail for the same reason, which is logged only once.
            throw;
        }
    }

    /// <summary>
    /// Closes the server and starts it again. Does nothing while a start is in progress, or if only a newer version of the game can open
    /// the database.
    /// </summary>
    private void Restart()
    {
        if (server is not { IsCompleted: true } previous || previous.Exception?.GetBaseException() is NewerFileException) return;
        Prepare(() =>
        {
            if (previous.IsCompletedSuccessfully) previous.Result.Dispose(); // The database must be closed before it is opened again.
            return CreateServer();
        });
        Open();
    }

    /// <param name="wait">True to block until the server has started, or has failed to.</param>
    public void Open(bool wait = false)
    {
        if (server is { Status: TaskStatus.Created }) server.Start();
        if (wait && server is not null) Task.WaitAny(RemoteConfig.OwnServer!);
    }

    public void Dispose()
    {
        if (server is null) return;
        RemoteConfig.OwnServer = null;
        RemoteConfig.RestartOwnServer = null;
        // Waits for a start in progress. Otherwise, the program could end while a restart still saves the previous server's database.
        if (server.Status != TaskStatus.Created) Task.WaitAny(server); // unlike Wait, doesn't throw if the start fails
        if (server.IsCompletedSuccessfully) server.Result.Dispose();
    }
}
