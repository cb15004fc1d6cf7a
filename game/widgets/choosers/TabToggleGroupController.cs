namespace Orvane.UI;

/// <summary>Toggles of which each shows a page. They can be switched from code too.</summary>
public sealed class TabToggleGroupController : Component
{
    public Toggle[] TabToggles = [];
    public SceneObject[] TabPages = [];
    public int DefaultTabIndex;
    public bool ControlPages = true; // only the chosen page is shown

    public readonly Listeners<int> OnActiveTabChanged = new();

    public int SelectedTabIndex { get; private set; } = -1;

    protected override void OnStart()
    {
        for (var i = 0; i < TabToggles.Length; i++)
        {
            var tab = i;
            TabToggles[i].Object.AddComponent<ToggleButton>().OnToggleOn.Add(() => SetActiveTab(tab));
        }
        ResetToDefault();
    }

    public void ResetToDefault() => SetActiveTab(DefaultTabIndex);

    /// <summary>-1 switches all of them off. A page may have no tab: then the last one that was chosen stays lit.</summary>
    public void SetActiveTab(int activeTabIndex)
    {
        SelectedTabIndex = activeTabIndex;
        for (var i = 0; i < TabToggles.Length && activeTabIndex < TabToggles.Length; i++) TabToggles[i].SetQuietly(i == activeTabIndex);
        if (ControlPages)
            for (var i = 0; i < TabPages.Length; i++) TabPages[i].SetActive(i == activeTabIndex);
        OnActiveTabChanged.Invoke(activeTabIndex);
    }
}
