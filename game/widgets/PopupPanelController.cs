namespace Orvane.UI;

/// <summary>A panel that comes and goes over a scene, and takes other things away while it is there.</summary>
public sealed class PopupPanelController : Component
{
    public readonly Listeners OnPopupShown = new();

    public SceneObject? PanelObject;              // what is switched on and off
    public bool InitialState;                     // shown from the start
    public Component[] DisableBehaviours = [];    // off while the panel is shown
    public SceneObject[] EnabledObjects = [];     // on only while it is shown
    public Control? SelectUIObjectOnShow;         // where keys and controllers go on from

    public Animator? animator;
    public string animatorShowTrigger = "", animatorHideTrigger = "";
    public float animatorHideDuration;            // seconds that the panel takes to leave

    public bool CurrentState { get; private set; }

    protected override void OnStart() => SetPanelState(InitialState || CurrentState);

    public void ShowPanel()
    {
        SetPanelState(true);
        if (animatorShowTrigger != "") animator?.SetTrigger(animatorShowTrigger);
        OnPopupShown.Invoke();
    }

    public void HidePanel()
    {
        if (animator is null || animatorHideTrigger == "") SetPanelState(false);
        else StartRoutine(DelayHidePanel());
    }

    private IEnumerator<Wait> DelayHidePanel()
    {
        animator!.SetTrigger(animatorHideTrigger);
        yield return Wait.RealSeconds(animatorHideDuration);
        SetPanelState(false);
    }

    public void SetPanelState(bool state)
    {
        CurrentState = state;
        PanelObject?.SetActive(state);
        foreach (var behaviour in DisableBehaviours) behaviour.Enabled = !state;
        foreach (var companion in EnabledObjects) companion.SetActive(state);
        if (state) SelectUIObjectOnShow?.Select();
    }
}
