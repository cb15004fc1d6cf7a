namespace FumbleStar;

/// <summary>
/// On something that covers the screen: neither arrows nor Escape reach what lies below. Afterwards keys and controllers go on where they were.
/// </summary>
internal sealed class HoldsKeys : Component, ICancelTarget
{
    private SceneObject? before;

    protected override void OnEnable()
    {
        before = World.Interface.Selected;
        World.Interface.Select(Object);
    }

    protected override void OnDisable()
    {
        if (World.Ending || World.Interface.Selected is not null) return;
        if (MenuPopupManager.instance is { } menu) menu.GoOn(before);
        else World.Interface.Select(before.OrNull());
    }

    public void OnCancel() { }
}
