using Orvane.UI;

namespace Tools;

/// <summary>When the pages of the home screen stop scrolling, one page must fill the screen.</summary>
public sealed class HomePageCheck(World world) : GameCheck(patience: 3)
{
    private const float Tolerance = 0.003f; // accepted error, as a share of a page

    protected override string? Check(double now) =>
        MiniMenuController.instance is { showingMenuAlias: MiniMenuController.Home } && world.FindComponent<SlidePanel>() is { } pages
            && world.Interface.Pointers.All(static pointer => !pointer.IsDown)
        && MathF.Abs(pages.Place - MathF.Round(pages.Place)) > Tolerance ? $"two pages are visible at once, at {pages.Place}" : null;
}
