namespace Engine;

/// <summary>A group of toggles like radio buttons: switching one on switches the others off.</summary>
public sealed class BetterToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];
    private bool keepsOthersOn;

    /// <summary>True if a click on the active toggle switches it off, so that none is on.</summary>
    public bool allowSwitchOff { get; set; }

    public bool AnyTogglesOn() => toggles.Exists(static toggle => toggle.On);

    /// <summary>Returns the toggles that are on, in the order in which they were registered.</summary>
    public IEnumerable<Toggle> ActiveToggles() => toggles.Where(static toggle => toggle.On);

    public void SetAllTogglesOff()
    {
        var allowed = allowSwitchOff;
        allowSwitchOff = true;
        foreach (var toggle in toggles.ToArray()) toggle.On = false;
        allowSwitchOff = allowed;
    }

    /// <summary>
    /// Switches all toggles on, although a group normally allows only one. The next toggle that is switched on switches the others off.
    /// </summary>
    public void SetAllTogglesOn()
    {
        keepsOthersOn = true;
        foreach (var toggle in toggles.ToArray()) toggle.On = true;
        keepsOthersOn = false;
    }

    public void RegisterToggle(Toggle toggle)
    {
        if (toggles.Contains(toggle)) return;
        toggles.Add(toggle);
        if (toggle.On) NotifyToggleOn(toggle);
    }

    public void UnregisterToggle(Toggle toggle) => toggles.Remove(toggle);

    internal bool MayGoOff(Toggle toggle) => allowSwitchOff || ActiveToggles().Any(other => other != toggle);

    /// <summary>
    /// Switches all toggles of the group off, except for the given one. Raises their events only if <paramref name="notify"/> is true.
    /// </summary>
    public void NotifyToggleOn(Toggle toggle, bool notify = true)
    {
        if (!toggles.Contains(toggle)) throw new ArgumentException($"Toggle {toggle} is not part of ToggleGroup {this}");
        if (keepsOthersOn) return;
        // Listeners may disable some of the objects, which removes their toggles from the list.
        foreach (var other in toggles.ToArray())
        {
            if (other == toggle || !other.On) continue;
            if (notify) other.On = false;
            else other.SetWithoutNotify(false);
        }
    }
}
