using System.Diagnostics;
using Engine;
using FumbleStar;
using Office;

namespace Desktop;

/// <summary>Where a wanderer lives: the game without a window, its office, and a folder in which nobody has played.</summary>
public static class WanderersHome
{
    /// <summary>All lives begin on the same Tuesday morning.</summary>
    private static readonly DateTime begins = new(2026, 12, 1, 9, 0, 0, DateTimeKind.Local);

    /// <param name="trace">Hears of all that he does.</param>
    public static WanderedLife Live(int seed, double minutes, Action<string>? trace = null)
    {
        var began = Stopwatch.GetTimestamp();
        using var wanderer = new Wanderer(seed, trace);
        using var disk = new WanderersDisk();
        try
        {
            for (DateTimeOffset now = begins; wanderer.Age < minutes * 60; now = now.AddSeconds(wanderer.Absence))
            {
                now = SpendEvening(wanderer, disk, seed, now, minutes * 60 - wanderer.Age);
                wanderer.LookBack();
                disk.StartAnew();
            }
        }
        catch (Exception fault) // whatever it is, the other lives go on
        {
            wanderer.Tell("Crash", $"{fault}");
        }
        return wanderer.Remember(Stopwatch.GetElapsedTime(began).TotalSeconds);
    }

    /// <returns>When it is over.</returns>
    private static DateTimeOffset SpendEvening(Wanderer wanderer, WanderersDisk disk, int seed, DateTimeOffset begins, double longest)
    {
        using var world = new World();
        var wall = new WallClock(begins, world.Clock);
        world.Clock.OnTheWall = wall;
        using var office = new OfficeServer(LocalStore.Folder, development: true, wall: wall);
        RemoteConfig.OwnServer = Task.FromResult(office.Address);
        try
        {
            world.Seed((long)(seed + wanderer.Age));
            GameScenes.RegisterGame(world);
            wanderer.Play(world, wall, new OfficeFile(office), longest);
            if (wanderer.LostPower) disk.LosePower();
            return wall.GetUtcNow();
        }
        finally
        {
            world.Dispose(); // before the office closes
            RemoteConfig.OwnServer = null;
        }
    }
}
