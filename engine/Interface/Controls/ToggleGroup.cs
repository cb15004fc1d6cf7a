namespace Engine;

/// <summary>Toggles of which one is on: switching one on switches the others off.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>Whether a click on the toggle that is on switches it off, so that none is.</summary>
    public bool AllowNone { get; set; }

    public void SwitchAllOff()
    {
        var allowed = AllowNone;
        AllowNone = true;
        foreach (var toggle in toggles.ToArray()) toggle.On = false;
        AllowNone = allowed;
    }

    internal void Add(Toggle toggle)
    {
        if (toggles.Contains(toggle)) return;
        toggles.Add(toggle);
        if (toggle.On) SwitchOffOthers(toggle, tell: true);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool MayGoOff(Toggle toggle)
    {
        if (AllowNone) return true;
        foreach (var other in toggles)
            if (other != toggle && other.On) return true;
        return false;
    }

    internal void SwitchOffOthers(Toggle chosen, bool tell)
    {
        // Whoever hears of it may switch some of them off as objects.
        foreach (var other in toggles.ToArray())
        {
            if (other == chosen || !other.On) continue;
            if (tell) other.On = false;
            else other.SetQuietly(false);
        }
    }
}
