using System.Security.Cryptography;
using Engine;
using FumbleStar;
using Orvane.Data;
using Server;

namespace Desktop;

/// <summary>
/// The local server, which runs in the game's process if no other server is configured. It starts after the first frame, so that the user
/// sees something at once, and closes with the game.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private const string Password = DataProvider.PLAYER_PREF_PASSWORD_KEY;

    private readonly Task<GameServer>? server;
    private readonly string device = LocalStore.Preferences.GetString(DataProvider.PLAYER_PREF_DEVICEID_KEY, SystemInfo.DeviceId);
    private readonly TimeProvider? wall;

    /// <param name="wall">The clock for date and time of day; null for the system's clock.</param>
    public LocalServer(TimeProvider? wall = null)
    {
        this.wall = wall;
        if (RemoteConfig.HasServer) return;
        server = new Task<GameServer>(CreateServer);
        RemoteConfig.OwnServer = server.ContinueWith(server => server.Result.Address);
    }

    private GameServer CreateServer()
    {
        try
        {
            var secret = RandomNumberGenerator.GetHexString(32);
            var opened = new GameServer(LocalStore.Folder,
                development: BuildSettings.IsDevelopment, pathPrefix: $"/{secret}", timeProvider: wall);
            // The stored password may be damaged, outdated or from another machine. A new one keeps the user's progress accessible.
            if (opened.RenewPassword(device, LocalStore.Secrets.Get(Password) ?? "") is { } renewed)
                LocalStore.Secrets.Set(Password, renewed);
            return opened;
        }
        catch (Exception fault)
        {
            EngineLog.Error($"The game's server can't start. {fault.Message}");
            throw;
        }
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
        if (server.IsCompletedSuccessfully) server.Result.Dispose();
    }
}
