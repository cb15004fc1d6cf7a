using System.Diagnostics;
using FumbleStar;

namespace Desktop;

/// <summary>Opens every screen, popup and page of the menu, and measures the longest frame after each opening.</summary>
public sealed class MenuMeasure
{
    private const int ArrivalSeconds = 3, RestSeconds = 15;
    private const int FramesPerView = 30;

    private readonly List<(string Name, double Milliseconds)> openings = [];

    public (string Name, double Milliseconds) Slowest => openings.MaxBy(static opening => opening.Milliseconds);
    /// <summary>Median of the longest frames in milliseconds.</summary>
    public double Usual => openings.Select(static opening => opening.Milliseconds).Order().ElementAt(openings.Count / 2);

    /// <summary>Megabytes in use on the home screen, after all were opened twice.</summary>
    public double Held { get; private set; }

    /// <summary>Megabytes that the second time has added.</summary>
    public double Growth { get; private set; }

    public static MenuMeasure Take()
    {
        var tour = new MenuMeasure();
        using var game = new MeasuredGame(MenuSample.Name);
        game.Pass(ArrivalSeconds);
        tour.Round(game);
        var before = HeldAtRest(game);
        new MenuMeasure().Round(game);
        tour.Held = HeldAtRest(game);
        tour.Growth = tour.Held - before;
        return tour;
    }

    private static double HeldAtRest(MeasuredGame game)
    {
        MenuPopupManager.instance!.HideAllPopups();
        MenuSample.Open(typeof(LeagueMenuController));
        game.Pass(RestSeconds);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        game.Pass(ArrivalSeconds); // Unused textures are freed one by one.
        return MeasuredGame.Megabytes;
    }

    private void Round(MeasuredGame game)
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
