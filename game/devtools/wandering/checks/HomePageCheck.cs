using Orvane.UI;

namespace FumbleStar;

/// <summary>The pages of the home screen must come to rest with one of them fully visible.</summary>
public sealed class HomePageCheck(World world) : GameCheck(patience: 3)
{
    private const float Tolerance = 0.003f; // accepted error, as a share of a page

    protected override string? Check(double now) =>
        MiniMenuController.instance is { showingMenuAlias: MiniMenuController.Home } && world.FindComponent<SlidePanel>() is { } pages && world.Interface.Pointers.All(static pointer => !pointer.IsDown)
        && MathF.Abs(pages.Place - MathF.Round(pages.Place)) > Tolerance ? $"two pages are seen at once, at {pages.Place}" : null;
}
