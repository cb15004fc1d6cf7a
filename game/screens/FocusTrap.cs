namespace FumbleStar;

/// <summary>
/// Takes the keyboard focus for an object that covers the screen, so that keys don't reach what lies below. When it is disabled,
/// returns the focus, unless another control has it by then.
/// </summary>
internal sealed class FocusTrap : Component, ICancelTarget
{
    /// <summary>Called when the user presses the back key. By default, nothing happens.</summary>
    public Action Cancelled = static () => { };

    /// <summary>
    /// True to take the focus again from screens and popups that open below. Only for an object in front of everything else.
    /// </summary>
    public bool KeepsFocus;

    private SceneObject? previousFocus;

    protected override void OnEnable() => TakeFocus();

    protected override void OnFrame()
    {
        if (KeepsFocus && World.Interface.Selected?.Transform.IsWithin(Transform) == false) TakeFocus();
    }

    private void TakeFocus()
    {
        previousFocus = World.Interface.Selected;
        World.Interface.Select(Object);
    }

    protected override void OnDisable()
    {
        if (World.Ending || World.Interface.Selected is not null) return;
        if (MenuPopupManager.instance is { } menu) menu.RestoreFocus(previousFocus);
        else World.Interface.Select(previousFocus.OrNull());
    }

    public void OnCancel() => Cancelled();
}
