using Engine;
using FumbleStar;
using Office;

namespace Desktop;

/// <summary>Where a wanderer lives: the game without a window, its office, and a folder in which nobody has played.</summary>
public static class WanderersHome
{
    /// <summary>All lives begin on the same Tuesday morning.</summary>
    private static readonly DateTime begins = new(2026, 12, 1, 9, 0, 0, DateTimeKind.Local);

    /// <param name="trace">Hears of every press.</param>
    public static WanderedLife Live(int seed, double minutes, Action<string>? trace = null)
    {
        LocalStore.MoveTo(Path.Combine(LocalStore.Folder, $"life-{seed}"));
        using var world = new World();
        var wall = new WallClock(begins, world.Clock);
        world.Clock.OnTheWall = wall;
        using var office = new OfficeServer(LocalStore.Folder, development: true, wall: wall);
        RemoteConfig.OwnServer = Task.FromResult(office.Address);
        try
        {
            world.Input.Use(Controls.Parse(Resources.Text("settings/controls")!));
            (world.Chance.State, world.ShowChance.State) = ((ulong)seed, ~(ulong)seed);
            GameScenes.RegisterGame(world);
            return Wanderer.Live(world, wall, seed, minutes, trace);
        }
        finally
        {
            world.Dispose(); // before the office closes
            RemoteConfig.OwnServer = null;
        }
    }
}
