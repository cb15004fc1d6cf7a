using Engine;

namespace Desktop;

/// <summary>The window's position and size in units of the system. On high-DPI screens, a unit has several pixels.</summary>
/// <param name="Corner">The upper left corner; null if the system chooses it.</param>
/// <param name="IsFullScreen">
/// True in full screen. Position and size are then those that the window returns to when full screen ends.
/// </param>
public sealed record WindowPlace(int Width = 1280, int Height = 720, (int X, int Y)? Corner = null, bool IsFullScreen = false)
{
    public static WindowPlace Load(Preferences preferences)
    {
        var usual = new WindowPlace();
        return new WindowPlace(
            Math.Clamp(preferences.GetInt("WindowWidth", usual.Width), GameWindow.LeastWidth, GameWindow.MostWidth),
            Math.Clamp(preferences.GetInt("WindowHeight", usual.Height), GameWindow.LeastHeight, GameWindow.MostHeight),
            preferences.Has("WindowX") ? (preferences.GetInt("WindowX"), preferences.GetInt("WindowY")) : null,
            preferences.GetInt("WindowFilled") != 0);
    }

    public void Save(Preferences preferences)
    {
        preferences.SetInt("WindowWidth", Width);
        preferences.SetInt("WindowHeight", Height);
        preferences.SetInt("WindowFilled", IsFullScreen ? 1 : 0);
        if (Corner is not var (x, y)) return;
        preferences.SetInt("WindowX", x);
        preferences.SetInt("WindowY", y);
    }
}
