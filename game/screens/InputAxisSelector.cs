namespace Orvane.UI;

/// <summary>
/// Invokes events for keys, sticks and shoulder buttons. A key that is held invokes its event only once. Ignores input while something
/// covers the object.
/// </summary>
public sealed class InputAxisSelector : Component
{
    // Names of actions in content/settings/controls.json; empty for none.
    public string NavigationAxis = "", SubmitAxis = "", CancelAxis = "";

    public SceneObject? LockSelectionToObject; // object that gets the keyboard focus back whenever it has lost it

    public readonly Listeners OnEnabled = new(), OnNavigatePrevious = new(), OnNavigateNext = new(), OnSubmit = new(), OnCancel = new();

    /// <summary>Turns pages with Q and E, or with the shoulder buttons, while the pages are active.</summary>
    public static void AddPageKeys(SceneObject pages, Action back, Action on) => pages.AddComponent<InputAxisSelector>(keys =>
    {
        keys.NavigationAxis = "UIPage";
        keys.OnNavigatePrevious.Add(back);
        keys.OnNavigateNext.Add(on);
    });

    protected override void OnEnable() => OnEnabled.Invoke();

    protected override void OnFrame()
    {
        if (IsCovered) return;
        if (LockSelectionToObject.OrNull() is { } locked && World.Interface.Selected != locked) World.Interface.Select(locked);
        if (ReadPush(CancelAxis) > 0) OnCancel.Invoke();
        if (ReadPush(SubmitAxis) > 0) OnSubmit.Invoke();
        if (ReadPush(NavigationAxis) is not 0 and var push) (push > 0 ? OnNavigateNext : OnNavigatePrevious).Invoke();
    }

    /// <summary>True if this object is covered by a popup, by the unpacking of rewards or by a panel that blocks all input.</summary>
    private bool IsCovered => MenuPopupManager.instance?.TopPopup is { } popup
        ? !Transform.IsWithin(popup.Transform)
        : MenuPopupManager.UnpackingScreen is not null || World.Interface.Selected?.GetComponent<FocusTrap>() is not null;

    private float ReadPush(string axis) => axis != "" && World.Input.Players[0][axis] is { Pressed: true } push ? push.Value : 0;
}
