namespace FumbleStar;

/// <summary>
/// Light effects of the unpacking screen: rays and moving bars in the pack's colour, a dimmed background, and a white flash.
/// </summary>
internal sealed class RevealLights : InterfaceComponent
{
    // Real seconds. The white flash appears in FlashTime, and fades out in FlashFadeTime. The background darkens in DimTime, and brightens
    // again in FlareTime.
    private const float FlashTime = 0.1f, FlashFadeTime = 0.3f, DimTime = 0.15f, FlareTime = 0.35f;
    private const float DimAlpha = 0.6f;

    /// <summary>Opacity of the white flash, and of the one for users who have switched flashes off. Full white would dazzle.</summary>
    private const float FlashAlpha = 0.75f, SoftFlashAlpha = 0.35f;

    private Image? rays;
    private ScrollingBackground bars = null!;
    private Image dimmer = null!, flash = null!;
    private Color color;

    /// <param name="order">Sorting order of the flash, in front of everything else.</param>
    public static RevealLights Create(Transform stage, int order) => stage.Object.AddComponent<RevealLights>(lights =>
    {
        lights.bars = Widgets.Layer(stage, "Bars").Object.AddComponent<ScrollingBackground>();
        lights.dimmer = CreateCover("Night", stage, Palette.Ink);
        var front = new SceneObject("Flash", stage).AddComponent<Canvas>(canvas => canvas.SortingOrder = order).FillingParent();
        lights.flash = CreateCover("White", front.Transform, Color.White);
    });

    private static Image CreateCover(string name, Transform parent, Color color)
    {
        var cover = new SceneObject(name, parent).AddComponent<Image>().FillingParent();
        (cover.Color, cover.CatchesPointers) = (color.WithAlpha(0), false);
        return cover;
    }

    /// <summary>Gives the rays and the moving bars another colour.</summary>
    public void SetColor(Color wanted)
    {
        if (rays is not null && color == wanted) return;
        rays?.Object.Destroy();
        rays = ScreenBackground.Rays(Transform, color = wanted);
        rays.CatchesPointers = false;
        rays.Transform.SetAsFirstSibling();
        bars.gradient = new Gradient(wanted, Color.White);
        bars.UpdateBarColors();
    }

    /// <summary>Removes the moving bars when everything has been unpacked.</summary>
    public void RemoveBars() => bars.ClearBars();

    /// <summary>Speeds up the moving bars to build tension. Flash resets their speed.</summary>
    public void SpeedUp() => bars.SpeedUpBars();

    public void Dim()
    {
        bars.SlowDownBars();
        World.Tweens.Fade(dimmer, DimAlpha, DimTime).OnRealTime();
    }

    public void Brighten()
    {
        SpeedUp();
        World.Tweens.Fade(dimmer, 0, FlareTime).OnRealTime();
    }

    /// <summary>Flashes white. If the user has switched flashes off, the screen only brightens a little.</summary>
    public void Flash()
    {
        bars.ResetSpeed();
        var flashes = ToggleSettings.IsOn(ToggleSettings.Flashes);
        var (alpha, riseTime) = flashes ? (FlashAlpha, FlashTime) : (SoftFlashAlpha, FlashFadeTime);
        World.Tweens.Fade(flash, alpha, riseTime).OnRealTime();
        World.Tweens.Fade(flash, 0, FlashFadeTime).After(riseTime).OnRealTime();
    }
}
