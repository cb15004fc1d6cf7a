using Engine;
using Microsoft.Data.Sqlite;
using Orvane.Data;
using Server;

namespace Tests;

/// <summary>Damaged database files, and their backup copies.</summary>
public sealed class DatabaseFileTests : ServerFixture
{
    private const int Page = 4096, LogPage = 24 + Page; // bytes of a page in the database and in the write-ahead log

    private string FilePath => folder.File(Database.FileName);

    public override void Dispose()
    {
        base.Dispose();
        // Clears what was reported, for the next test.
        Saving.TakeWorstLoss();
        Saving.ReportSuccess(FilePath);
    }

    [Theory]
    [InlineData("is gone")]
    [InlineData("is empty")]
    [InlineData("holds zeros")]
    [InlineData("is cut off")]
    [InlineData("has a damaged page")]
    [InlineData("has a damaged page, as has the latest copy")]
    [InlineData("can't be kept")]
    public void A_damaged_database_is_replaced_by_its_latest_intact_copy(string damage)
    {
        Earn(1000, 0);
        Reopen();
        var copied = Money;
        Earn(500, 0);
        var latest = Money;
        StopServer();
        var bytes = File.ReadAllBytes(FilePath);
        byte[] damaged = damage switch
        {
            "is empty" => [],
            "holds zeros" => new byte[bytes.Length],
            "is cut off" => bytes[..(bytes.Length / 3)],
            _ => [.. bytes[..(10 * Page)], .. new byte[Page], .. bytes[(11 * Page)..]],
        };
        File.WriteAllBytes(FilePath, damaged);
        if (damage == "is gone") File.Delete(FilePath);
        if (damage.EndsWith("copy")) File.WriteAllBytes(FilePath + ".copy", damaged);
        if (damage == "can't be kept") Directory.CreateDirectory(Path.Combine(FilePath + ".damaged", "full"));

        Reopen();
        Assert.Equal(damage.EndsWith("copy") ? copied : latest, Money);
        Assert.True(Saving.TakeWorstLoss() > DateTime.Now.AddMinutes(-1));
        if (damage is not ("is gone" or "can't be kept")) Assert.Equal(damaged, File.ReadAllBytes(FilePath + ".damaged"));
        Reopen();
        Assert.Null(Saving.TakeWorstLoss());
    }

    [Fact]
    public void A_damaged_database_that_cannot_be_replaced_is_not_used_but_its_copy()
    {
        Earn(1000, 0);
        var latest = Money;
        StopServer();
        var bytes = File.ReadAllBytes(FilePath);
        bytes.AsSpan(10 * Page, Page).Clear();
        File.WriteAllBytes(FilePath, bytes);
        Directory.CreateDirectory(FilePath + "-wal"); // a folder with the log's name keeps SQLite from writing
        Reopen();
        Assert.Equal(latest, Money);
        StopServer();
        Assert.Equal(bytes, File.ReadAllBytes(FilePath));
    }

    [Fact]
    public void Without_an_intact_copy_a_damaged_database_is_replaced_by_a_new_one()
    {
        StopServer();
        foreach (var file in Directory.GetFiles(folder.Path)) File.WriteAllBytes(file, new byte[Page]);
        Reopen();
        Earn(1, 1);
        Assert.Equal(default(DateTime), Saving.TakeWorstLoss());
    }

    /// <summary>After a crash, the latest transactions are only in the write-ahead log.</summary>
    /// <param name="place">First damaged byte, as a share of the log.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.3)]
    [InlineData(0.8)]
    public void A_damaged_log_is_noticed_and_the_latest_copy_restored(double place)
    {
        Reopen();
        var copied = Money;
        for (var i = 0; i < 20; i++) Earn(1, 0);
        Crash();
        using (var log = File.Open(FilePath + "-wal", FileMode.Open))
        {
            log.Position = (int)(log.Length * place) / Page * Page;
            log.Write(new byte[Page]);
        }
        Reopen();
        Assert.Equal(copied, Money);
        Assert.NotNull(Saving.TakeWorstLoss());
    }

    /// <summary>Some file systems store a new file's length before its content.</summary>
    [Fact]
    public void A_new_log_that_a_power_failure_has_emptied_is_ignored_without_a_notice()
    {
        Reopen(); // makes a backup copy
        Earn(1, 0);
        var latest = Money;
        Crash();
        Reopen(); // takes the change from the log to the database
        Crash();
        File.WriteAllBytes(FilePath + "-wal", new byte[10 * LogPage]);
        Reopen();
        Assert.Equal(latest, Money);
        Assert.Null(Saving.TakeWorstLoss());
    }

    [Theory]
    [InlineData(LogPage)]
    [InlineData(Page / 2)]
    [InlineData(Page)] // The page's header is complete.
    public void A_transaction_cut_off_by_a_crash_is_undone_without_a_notice(int missing)
    {
        for (var i = 0; i < 20; i++) Earn(1, 0);
        var before = Money;
        Earn(1, 0);
        Crash();
        using (var log = File.Open(FilePath + "-wal", FileMode.Open))
        {
            log.Position = log.Length - missing;
            log.Write(new byte[missing]);
        }
        Reopen();
        Assert.Equal(before, Money);
        Assert.Null(Saving.TakeWorstLoss());
    }

    [Fact]
    public void Changes_on_a_full_disk_are_made_once_and_saved_when_there_is_room()
    {
        var attempts = 0;
        using (var database = new Database(folder.File("full")))
        {
            database.Transact(() =>
            {
                new Rows<Note>(database, "Note", 1).Add(new Note { Text = "touchdown" });
                return attempts++ == 0 ? throw new SqliteException("database or disk is full", 13) : attempts;
            });
            Assert.NotEqual(SavingTrouble.None, Saving.Trouble);
        }
        Assert.Equal((2, SavingTrouble.None), (attempts, Saving.Trouble));
        using var next = new Database(folder.File("full"));
        Assert.Equal("touchdown", next.Transact(() => new Rows<Note>(next, "Note", 1).Single().Text));
    }

    private sealed class Note { public string Text = ""; }

    [Fact]
    public void A_database_of_a_newer_version_is_refused_and_stays_as_it_is()
    {
        StopServer();
        Read("PRAGMA user_version = 99");
        var bytes = File.ReadAllBytes(FilePath);
        Assert.Throws<NewerFileException>(() => new Database(folder.Path));
        Assert.Equal(bytes, File.ReadAllBytes(FilePath));
    }

    [Fact]
    public void Deleting_a_user_also_clears_the_backup_copies()
    {
        Reopen();
        Reopen();
        Assert.Equal(2, Directory.GetFiles(folder.Path, "*.copy*").Length);
        client.SendEvent(EventID.RequestUserDelete);
        Assert.Equal(0L, Read("SELECT count(*) FROM Account", Assert.Single(Directory.GetFiles(folder.Path, "*.copy*"))));
    }

    private object? Read(string text, string? path = null)
    {
        using var database = new SqliteConnection($"Data Source={path ?? FilePath};Pooling=False");
        database.Open();
        using var command = new SqliteCommand(text, database);
        return command.ExecuteScalar();
    }

    private void StopServer()
    {
        client.Dispose();
        server.Dispose();
    }

    /// <summary>Stops the server and leaves its files as if it had been killed.</summary>
    private void Crash()
    {
        var left = Directory.CreateDirectory(folder.File("left")).FullName;
        foreach (var file in Directory.GetFiles(folder.Path)) File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        StopServer();
        foreach (var file in Directory.GetFiles(left)) File.Move(file, folder.File(Path.GetFileName(file)), overwrite: true);
    }
}
