namespace Orvane.UI;

/// <summary>Gives something to keys and controllers as soon as its panel comes into sight.</summary>
public sealed class SelectUIObject : Component
{
    private const float Delay = 0.1f; // real seconds

    public SceneObject? DefaultSelected;
    public SceneObject? FallbackSelected; // when the other isn't there
    public bool DelaySelect;              // lets the panel find its place first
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
