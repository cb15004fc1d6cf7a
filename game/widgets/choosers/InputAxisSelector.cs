namespace Orvane.UI;

/// <summary>Tells once when somebody pushes a key, a stick or a shoulder button, however long he holds it. What lies below something else hears nothing.</summary>
public sealed class InputAxisSelector : Component
{
    // Actions of content/settings/controls.json; none where nobody listens.
    public string NavigationAxis = "", SubmitAxis = "", CancelAxis = "";

    public SceneObject? LockSelectionToObject; // keeps the keys

    public readonly Listeners OnEnabled = new(), OnNavigatePrevious = new(), OnNavigateNext = new(), OnSubmit = new(), OnCancel = new();

    /// <summary>Q and E, or the shoulder buttons, turn pages while these are in sight.</summary>
    public static void TurnPages(SceneObject pages, Action back, Action on) => pages.AddComponent<InputAxisSelector>(keys =>
    {
        keys.NavigationAxis = "UIPage";
        keys.OnNavigatePrevious.Add(back);
        keys.OnNavigateNext.Add(on);
    });

    protected override void OnEnable() => OnEnabled.Invoke();

    protected override void OnFrame()
    {
        if (MenuPopupManager.instance?.Front is { } popup ? !Transform.IsWithin(popup.Transform) : IsCovered) return;
        if (LockSelectionToObject.OrNull() is { } locked && World.Interface.Selected != locked) World.Interface.Select(locked);
        if (Pushes(CancelAxis) > 0) OnCancel.Invoke();
        if (Pushes(SubmitAxis) > 0) OnSubmit.Invoke();
        if (Pushes(NavigationAxis) is not 0 and var way) (way > 0 ? OnNavigateNext : OnNavigatePrevious).Invoke();
    }

    /// <summary>Something is being unpacked, or everybody waits.</summary>
    private bool IsCovered => ChestController.Covers || World.Interface.Selected?.GetComponent<HoldsKeys>() is not null;

    private float Pushes(string axis) => axis != "" && World.Input.Players[0][axis] is { Pressed: true } push ? push.Value : 0;
}
