using Desktop;
using Engine;

namespace Tests;

public sealed class WindowPlaceTests
{
    [Theory]
    [InlineData(1600, 900, 1600, 900)]
    [InlineData(40_000, 30_000, GameWindow.MostWidth, GameWindow.MostHeight)]
    [InlineData(-5, 0, GameWindow.LeastWidth, GameWindow.LeastHeight)]
    public void A_saved_window_size_is_limited_to_the_allowed_range(int width, int height, int openWidth, int openHeight)
    {
        using var folder = new TemporaryFolder();
        using var preferences = new Preferences(folder.Path);
        preferences.SetInt("WindowWidth", width);
        preferences.SetInt("WindowHeight", height);
        Assert.Equal(new WindowPlace(openWidth, openHeight), WindowPlace.Load(preferences));
    }
}
