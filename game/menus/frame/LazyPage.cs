using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Builds a page when a part of it comes into the window. Outside the window, the page is inactive, and is destroyed after 20 seconds.
/// </summary>
public sealed class LazyPage : InterfaceComponent
{
    private const float UnloadDelay = 20; // real seconds outside the window until the page is destroyed
    private const float PopUpDelay = 0.04f;

    public Action<SceneObject> Fill = null!;
    public SlidePanel Pages = null!;

    private SceneObject? contents;
    private double lastSeen;
    private bool hasStopped;

    protected override void OnFrame()
    {
        if (!Pages.IsLaidOut) return;
        var bounds = RectTransform.WorldBounds();
        var seen = bounds.X < World.Screen.X - 1 && bounds.Right > 1;
        if (seen) lastSeen = Clock.RealTime;
        if (seen && contents is null)
        {
            contents = Widgets.Layer(Transform, "Contents").Object;
            Fill(contents);
            PopUp(contents);
        }
        if (contents is null) return;
        if (contents.ActiveSelf != seen) contents.SetActive(seen);
        FocusWhenStopped(MathF.Abs(bounds.X) < 1 && seen);
        if (Clock.RealTime - lastSeen < UnloadDelay) return;
        contents.Destroy();
        contents = null;
    }

    /// <summary>Makes the buttons appear one after another, from left to right, and the play button last.</summary>
    private static void PopUp(SceneObject page)
    {
        var order = page.AddComponent<UI_DelayEnabler>(static order => order.delayPerObject = PopUpDelay);
        var buttons = page.GetComponentsInChildren<Button>()
            .OrderBy(static button => button.Object.Name == "play")
            .ThenBy(static button => button.Transform.Position.X);
        foreach (var (turn, button) in buttons.Index()) order.Enable(button.Object, turn);
    }

    /// <summary>Gives the focus to the page when it fills the window, and no longer moves.</summary>
    private void FocusWhenStopped(bool hasStopped)
    {
        var isThere = World.Interface.Selected.OrNull()?.Transform.IsWithin(Transform) == true; // true if the page has the focus already
        var hasLeft = MiniMenuController.instance is { showingMenuAlias: not MiniMenuController.Home };
        var hasPopup = MenuPopupManager.instance is { activePanel: not null };
        if (hasStopped && !this.hasStopped && !isThere && !hasLeft && !hasPopup) contents!.GetComponent<ScreenView>()?.Select();
        this.hasStopped = hasStopped;
    }
}
