using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Reminders are shown once: when they are due, or as soon as the menu is free.</summary>
public sealed class ReminderTests : IDisposable
{
    private const int Soon = 100; // milliseconds

    private World world = Open();

    public void Dispose() => world.Dispose();

    /// <summary>Creates a world that only shows reminders.</summary>
    private static World Open()
    {
        var world = new World();
        CurrentUser.Instance.user = new User { NewUserStage = User.IntroductionDone };
        new SceneObject("News").AddComponent<UserNotificationManager>().Object.AddComponent<MobileNotifications>();
        return world;
    }

    /// <summary>Returns the titles that are shown within the given time.</summary>
    private string[] Read(double seconds = 5)
    {
        var read = new HashSet<string>();
        for (var left = seconds; left > 0; left -= 0.1)
        {
            world.RunFrame(0.1);
            read.UnionWith(world.FindLabels("title").Select(static label => label.Text));
        }
        return [.. read];
    }

    private static void Remind(string title, double milliseconds, bool again = false) =>
        MobileNotifications.instance!.ScheduleNotification(title, "Now.", DateTime.UtcNow.AddMilliseconds(milliseconds), again);

    [Fact]
    public void A_reminder_due_while_the_game_is_closed_is_shown_once_at_the_next_start()
    {
        Remind("LATER", 3_600_000);
        Remind("SOON", Soon);
        MobileNotifications.instance!.ScheduleNotification(
            "OVER BY THEN", "Soon.", DateTime.UtcNow, false, over: DateTime.UtcNow.AddMilliseconds(Soon));
        world.Dispose();
        Thread.Sleep(2 * Soon);
        world = Open();
        Assert.Equal(["SOON"], Read());
        world.Dispose();
        world = Open();
        Assert.Empty(Read());
    }

    [Fact]
    public void A_reminder_not_shown_before_the_game_closes_is_shown_at_the_next_start()
    {
        var user = CurrentUser.Instance.user!;
        user.NewUserStage = 0; // the menu isn't free yet
        Remind("SOON", 0);
        Assert.Empty(Read());
        Remind("LATER", 3_600_000);
        world.Dispose();
        world = Open();
        Assert.Equal(["SOON"], Read());
    }

    /// <summary>This happens if yesterday's reminder of a pack was not shown, and today's is due too.</summary>
    [Fact]
    public void A_reminder_missed_twice_is_shown_once()
    {
        CurrentUser.Instance.user!.NewUserStage = 0;
        Remind("PACK", 0);
        Assert.Empty(Read(0.2));
        Remind("PACK", Soon);
        world.Dispose();
        Thread.Sleep(2 * Soon);
        world = Open();
        Assert.Equal(["PACK"], Read());
        Assert.Empty(Read());
    }

    /// <summary>This happens if the menu is open, but busy, from one day to the next.</summary>
    [Fact]
    public void A_reminder_due_twice_while_the_menu_is_busy_is_shown_once()
    {
        CurrentUser.Instance.user!.NewUserStage = 0;
        foreach (var words in (string[])["Yesterday's.", "Today's."])
        {
            MobileNotifications.instance!.ScheduleNotification("PACK", words, DateTime.UtcNow, false);
            Assert.Empty(Read(0.2));
        }
        CurrentUser.Instance.user.NewUserStage = User.IntroductionDone;
        var banners = new HashSet<Label>();
        for (var frame = 0; frame < 200; frame++)
        {
            world.RunFrame(0.1);
            banners.UnionWith(world.FindComponents<Label>().Where(static label => label.Object.Name == "words"));
        }
        Assert.Equal("Today's.", Assert.Single(banners).Text);
    }

    [Fact]
    public void A_newer_reminder_replaces_one_with_the_same_title_and_some_repeat()
    {
        Remind("PACK", 0);
        Remind("PACK", 3_600_000);
        Remind("SEASON", Soon, again: true);
        for (var i = 0; i < 2; i++)
        {
            Thread.Sleep(2 * Soon);
            Assert.Equal(["SEASON"], Read());
        }
    }
}
