using Desktop;
using Engine;
using FumbleStar;
using Microsoft.Data.Sqlite;
using Server;

namespace Tests;

/// <summary>Restarts of the server that runs in the game's process.</summary>
public sealed class LocalServerTests
{
    private static string FilePath => Path.Combine(LocalStore.Folder, Database.FileName);

    [Fact]
    public void A_restarted_server_has_the_same_users()
    {
        using var host = new LocalServer();
        host.Open(wait: true);
        var before = RemoteConfig.ServerURL;
        using var client = new ServerClient(before);
        client.Login();

        RemoteConfig.RestartOwnServer!();
        host.Open(wait: true);
        using var later = new ServerClient(RemoteConfig.ServerURL) { Password = client.Password };
        later.Login();
        Assert.Equal(client.Id, later.Id);
        Assert.Throws<HttpRequestException>(() => client.Login());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_server_that_is_still_starting_closes_with_the_game(bool isRestart)
    {
        Task<string> address;
        using (var host = new LocalServer())
        {
            host.Open(wait: isRestart);
            if (isRestart) RemoteConfig.RestartOwnServer!();
            address = RemoteConfig.OwnServer!;
        }
        using var client = new ServerClient(await address);
        Assert.Throws<HttpRequestException>(() => client.Login());
    }

    [Fact]
    public void A_server_that_could_not_start_starts_as_soon_as_its_database_is_usable()
    {
        Directory.CreateDirectory(LocalStore.Folder);
        using (var log = new LogListener())
        using (var host = new LocalServer())
        {
            Execute("CREATE VIEW Account AS SELECT 1"); // Tables can't be created under this name.
            host.Open(wait: true);
            RemoteConfig.RestartOwnServer!();
            host.Open(wait: true);
            Assert.True(RemoteConfig.OwnServer!.IsFaulted);
            Assert.Single(log.Errors); // A repeated error is logged once.

            Execute("DROP VIEW Account");
            RemoteConfig.RestartOwnServer();
            host.Open(wait: true);
            using var client = new ServerClient(RemoteConfig.ServerURL);
            client.Login();
        }
        Assert.Null(RemoteConfig.RestartOwnServer);
    }

    /// <summary>Otherwise the game would go on with an older copy, and everything won from then on would be lost.</summary>
    [Fact]
    public void A_server_whose_database_is_locked_starts_as_soon_as_it_is_free()
    {
        new GameServer(LocalStore.Folder).Dispose();
        using var log = new LogListener();
        using var host = new LocalServer();
        using (var other = new SqliteConnection($"Data Source={FilePath};Pooling=False"))
        {
            other.Open();
            Execute(other, "PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE");
            host.Open(wait: true);
            Assert.True(RemoteConfig.OwnServer!.IsFaulted);
        }
        RemoteConfig.RestartOwnServer!();
        host.Open(wait: true);
        Assert.True(RemoteConfig.OwnServer!.IsCompletedSuccessfully);
        Assert.Equal(SavingTrouble.None, Saving.Trouble);
    }

    private static void Execute(string text)
    {
        using var database = new SqliteConnection($"Data Source={FilePath};Pooling=False;Default Timeout=1");
        database.Open();
        Execute(database, text);
    }

    private static void Execute(SqliteConnection database, string text)
    {
        using var command = database.CreateCommand();
        command.CommandText = text;
        command.ExecuteNonQuery();
    }
}
