using System.Diagnostics;

namespace Tools;

/// <summary>Opens every screen, popup and page of the menu, and measures the longest frame after each opening.</summary>
public sealed class MenuMeasure
{
    private const int ArrivalSeconds = 3, RestSeconds = 15;
    private const int FramesPerView = 30;

    private readonly List<(string Name, double Milliseconds)> openings = [];

    public (string Name, double Milliseconds) Slowest => openings.MaxBy(static opening => opening.Milliseconds);
    /// <summary>Median of the longest frames after each opening, in milliseconds.</summary>
    public double Median => openings.Select(static opening => opening.Milliseconds).Order().ElementAt(openings.Count / 2);

    /// <summary>Megabytes in use on the home screen, after all screens were opened twice.</summary>
    public double Megabytes { get; private set; }

    /// <summary>Megabytes added by opening all screens for the second time.</summary>
    public double Growth { get; private set; }

    public static MenuMeasure Take()
    {
        var tour = new MenuMeasure();
        using var game = new MeasuredGame(MenuSample.Name);
        game.RunFor(ArrivalSeconds);
        tour.OpenAll(game);
        var before = MeasureMemory(game);
        new MenuMeasure().OpenAll(game);
        tour.Megabytes = MeasureMemory(game);
        tour.Growth = tour.Megabytes - before;
        return tour;
    }

    private static double MeasureMemory(MeasuredGame game)
    {
        MenuPopupManager.instance!.HideAllPopups();
        MenuSample.Open(typeof(LeagueMenuController));
        game.RunFor(RestSeconds);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        game.RunFor(ArrivalSeconds); // unused textures are freed one by one, in several frames
        return MeasuredGame.Megabytes;
    }

    private void OpenAll(MeasuredGame game)
    {
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            game.Frame();
            var began = Stopwatch.GetTimestamp();
            MenuSample.Open(view);
            game.Frame();
            var longest = Stopwatch.GetElapsedTime(began);
            for (var i = 0; i < FramesPerView; i++)
            {
                began = Stopwatch.GetTimestamp();
                game.Frame();
                longest = TimeSpan.FromTicks(Math.Max(longest.Ticks, Stopwatch.GetElapsedTime(began).Ticks));
            }
            openings.Add((view.Name, longest.TotalMilliseconds));
        }
    }
}
