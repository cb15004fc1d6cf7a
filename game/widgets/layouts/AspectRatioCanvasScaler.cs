namespace FumbleStar;

/// <summary>Scales its canvas by the width or the height of the screen, as the screen's shape asks for, and corrects single things.</summary>
public sealed class AspectRatioCanvasScaler : Component
{
    /// <summary>What is added to a thing's scale on either kind of screen.</summary>
    public sealed class AspectObjectScaleMod
    {
        public SceneObject target = null!;
        public Vector3 wideMod, tallMod;
    }

    public bool scaleCanvasWithAspectRatio = true;
    public float aspectRatioSplit;            // a screen is wide when its short side is a smaller share of the long one
    public float wideAspectCanvasScaleFactor; // 0 scales by the width, 1 by the height
    public float tallAspectCanvasScaleFactor;
    public AspectObjectScaleMod[] aspectObjectScaleMods = [];
    public Canvas? canvasScaler;              // that of its own object when none is given

    private bool? wideAspect;

    protected override void OnStart()
    {
        canvasScaler ??= GetComponent<Canvas>();
        UpdateAspectRatio();
    }

    /// <summary>Somebody may pull at the window.</summary>
    protected override void OnFrame() => UpdateAspectRatio();

    public void UpdateAspectRatio()
    {
        var (screen, before) = (World.Screen, wideAspect);
        var wide = MathF.Min(screen.X, screen.Y) / MathF.Max(screen.X, screen.Y) < aspectRatioSplit;
        if (wide == before) return;
        wideAspect = wide;
        if (scaleCanvasWithAspectRatio && canvasScaler is { } canvas) canvas.Match = wide ? wideAspectCanvasScaleFactor : tallAspectCanvasScaleFactor;
        foreach (var thing in aspectObjectScaleMods)
        {
            if (before is { } was) thing.target.Transform.LocalScale -= was ? thing.wideMod : thing.tallMod;
            thing.target.Transform.LocalScale += wide ? thing.wideMod : thing.tallMod;
        }
    }
}
