namespace Orvane.UI;

/// <summary>Gives the keyboard focus to an object when its panel appears.</summary>
public sealed class SelectUIObject : Component
{
    private const float Delay = 0.1f; // real seconds until the object gets the focus, if DelaySelect is set

    public SceneObject? DefaultSelected;
    public SceneObject? FallbackSelected; // gets the focus if DefaultSelected is not active
    public bool DelaySelect;              // true to wait for Delay, until the panel has been laid out
    public bool SelectOnEnable, SelectOnStart;

    protected override void OnEnable() => Select(SelectOnEnable);
    protected override void OnStart() => Select(SelectOnStart);

    private void Select(bool now)
    {
        if (!now) return;
        if (DelaySelect) StartRoutine(Wait.RealSeconds(Delay).Then(SetSelectedObject));
        else SetSelectedObject();
    }

    public void SetSelectedObject()
    {
        foreach (var wanted in (ReadOnlySpan<SceneObject?>)[DefaultSelected, FallbackSelected])
        {
            if (wanted.OrNull() is not { ActiveInHierarchy: true }) continue;
            World.Interface.Select(wanted);
            return;
        }
    }
}
