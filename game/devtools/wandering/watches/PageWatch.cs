using Orvane.UI;

namespace FumbleStar;

/// <summary>The pages at home come to rest where one of them is seen whole.</summary>
public sealed class PageWatch(World world) : Watch(patience: 3)
{
    private const float Inexact = 0.003f; // of a page

    protected override string? Look(double now) =>
        MiniMenuController.instance is { showingMenuAlias: MiniMenuController.Home } && world.FindComponent<SlidePanel>() is { } pages && world.Interface.Pointers.All(static pointer => !pointer.IsDown)
        && MathF.Abs(pages.Place - MathF.Round(pages.Place)) > Inexact ? $"two pages are seen at once, at {pages.Place}" : null;
}
