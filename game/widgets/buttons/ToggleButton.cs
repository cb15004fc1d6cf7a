namespace Orvane.UI;

/// <summary>Invokes a callback when the toggle on its object is switched on, but not when it is switched off.</summary>
public sealed class ToggleButton : Component
{
    public readonly Listeners OnToggleOn = new();

    protected override void OnWake() => GetComponent<Toggle>()!.Changed.Add(on =>
    {
        if (on) OnToggleOn.Invoke();
    });
}
