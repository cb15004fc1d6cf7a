using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Opens every screen, popup and page of the menu once, and watches for how long the picture stands still meanwhile.</summary>
public sealed class MenuTour
{
    private const int Arrival = 180, Stay = 30, Rest = 900; // frames
    private const double FrameTime = 1 / 60.0;

    private readonly List<(string Name, double Milliseconds)> openings = [];

    public (string Name, double Milliseconds) Slowest => openings.MaxBy(static opening => opening.Milliseconds);
    public double Usual => openings.Select(static opening => opening.Milliseconds).Order().ElementAt(openings.Count / 2);

    /// <summary>What the program holds at home after all that, when it has come to rest.</summary>
    public double Held { get; private set; }

    /// <summary>How much of that a second round has added.</summary>
    public double Growth { get; private set; }

    public static MenuTour Take()
    {
        var tour = new MenuTour();
        using var window = new GameWindow(new WindowPlace(1280, 720), forScript: true);
        using var painter = new Painter();
        using var world = new World { Painter = painter, Screen = GameWindow.BeginPicture(painter) };
        GameRun.Begin(world, MenuSample.Name, null, seed: 1);
        FirstCalls.Prepare();
        for (var i = 0; i < Arrival; i++) Frame(world);
        tour.Round(world);
        var before = HeldAtRest(world);
        new MenuTour().Round(world);
        tour.Held = HeldAtRest(world);
        tour.Growth = tour.Held - before;
        return tour;
    }

    private static double HeldAtRest(World world)
    {
        MenuPopupManager.instance!.HideAllPopups();
        MenuSample.Open(typeof(LeaguePage));
        for (var i = 0; i < Rest; i++) Frame(world);
        return Megabytes();
    }

    private void Round(World world)
    {
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            Frame(world);
            var began = Stopwatch.GetTimestamp();
            MenuSample.Open(view);
            Frame(world);
            var longest = Stopwatch.GetElapsedTime(began);
            for (var i = 0; i < Stay; i++)
            {
                began = Stopwatch.GetTimestamp();
                Frame(world);
                longest = TimeSpan.FromTicks(Math.Max(longest.Ticks, Stopwatch.GetElapsedTime(began).Ticks));
            }
            openings.Add((view.Name, longest.TotalMilliseconds));
        }
    }

    private static double Megabytes()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        using var process = Process.GetCurrentProcess();
        return process.WorkingSet64 / 1e6;
    }

    private static void Frame(World world)
    {
        world.Frame(FrameTime);
        GameWindow.Show();
    }
}
