namespace FumbleStar;

/// <summary>
/// Scales its canvas by the width or the height of the screen, depending on the aspect ratio. Also adjusts the scale of single objects.
/// </summary>
public sealed class AspectRatioCanvasScaler : Component
{
    /// <summary>Values that are added to an object's scale on wide and on tall screens.</summary>
    public sealed class AspectObjectScaleMod
    {
        public SceneObject target = null!;
        public Vector3 wideMod, tallMod;
    }

    public bool scaleCanvasWithAspectRatio = true;
    public float aspectRatioSplit;            // a screen is wide if its short side divided by its long side is less than this
    public float wideAspectCanvasScaleFactor; // on wide screens: 0 scales the canvas by the screen's width, 1 by its height
    public float tallAspectCanvasScaleFactor; // on screens that aren't wide: 0 scales the canvas by the screen's width, 1 by its height
    public AspectObjectScaleMod[] aspectObjectScaleMods = [];
    public Canvas? canvasScaler;              // null for the canvas on the same object

    private bool? wideAspect;

    protected override void OnStart()
    {
        canvasScaler ??= GetComponent<Canvas>();
        UpdateAspectRatio();
    }

    /// <summary>Updates all scales, as the user can resize the window at any time.</summary>
    protected override void OnFrame() => UpdateAspectRatio();

    public void UpdateAspectRatio()
    {
        var (screen, before) = (World.Screen, wideAspect);
        var wide = MathF.Min(screen.X, screen.Y) / MathF.Max(screen.X, screen.Y) < aspectRatioSplit;
        if (wide == before) return;
        wideAspect = wide;
        if (scaleCanvasWithAspectRatio && canvasScaler is { } canvas)
            canvas.Match = wide ? wideAspectCanvasScaleFactor : tallAspectCanvasScaleFactor;
        foreach (var thing in aspectObjectScaleMods)
        {
            if (before is { } was) thing.target.Transform.LocalScale -= was ? thing.wideMod : thing.tallMod;
            thing.target.Transform.LocalScale += wide ? thing.wideMod : thing.tallMod;
        }
    }
}
