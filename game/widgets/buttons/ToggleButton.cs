namespace Orvane.UI;

/// <summary>Tells when the toggle on its object is chosen, and nothing when another one is.</summary>
public sealed class ToggleButton : Component
{
    public readonly Listeners OnToggleOn = new();

    protected override void OnWake() => GetComponent<Toggle>()!.Changed.Add(on =>
    {
        if (on) OnToggleOn.Invoke();
    });
}
