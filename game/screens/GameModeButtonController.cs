namespace FumbleStar;

/// <summary>
/// A button whose feature may still be locked. The locked button is grey, with a padlock. A press shows the level at which it unlocks.
/// </summary>
public sealed class GameModeButtonController : InterfaceComponent
{
    private const float PadlockShare = 0.6f, MostPadlock = 84; // padlock's size: share of the button's height, at most this many pixels

    public Feature Feature;

    private Button? lockedOverlay;
    private int level;

    protected override void OnStart() => FeatureUnlockController.instance?.Add(this);

    /// <summary>Shows the button as available or locked.</summary>
    /// <param name="level">User level at which the button unlocks.</param>
    public void Draw(bool available, int level)
    {
        this.level = level;
        if (available && lockedOverlay is null) return;
        GetComponent<Button>()!.Interactable = available;
        (lockedOverlay ??= CreateOverlay()).Object.SetActive(!available);
    }

    /// <summary>Creates the layer with the padlock. It covers the button and takes presses in its place.</summary>
    private Button CreateOverlay()
    {
        var overlay = Widgets.Layer(Transform, "Locked");
        Widgets.PointerCatcher(overlay.Transform);
        var ring = Widgets.Picture(overlay.Transform, "Steps/cut-out").FillingParent(new Padding(-8, -8, -8, -8));
        ring.CatchesPointers = false;
        var size = Math.Min(MostPadlock, RectTransform.Size.Y * PadlockShare);
        var hasName = RectTransform.Size.X > 2 * RectTransform.Size.Y; // wide buttons have a name, so their padlock is in the corner
        var padlock = Widgets.Picture(overlay.Transform, "icon-padlock").Sized(size, size);
        if (hasName) padlock.Pinned(Anchors.UpperRight, -size / 4, -size / 4);
        else padlock.Pinned(Anchors.Center);
        padlock.CatchesPointers = false;
        return Widgets.AddControl<Button>(overlay.Object, button =>
        {
            button.Looks.Add(Widgets.RingLook(ring.Object));
            button.Clicked.Add(() =>
                PromptButtonController.At(Transform, above: RectTransform.Size.Y / 2).ShowPrompt("unlockfeature", level));
        });
    }
}

public static class GameModeButtons
{
    /// <summary>Locks a button until the user has reached the level for a feature.</summary>
    public static void LockUntil(this DrawnPart button, Feature feature) =>
        button.Object.AddComponent<GameModeButtonController>(mode => mode.Feature = feature);
}
