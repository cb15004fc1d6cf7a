namespace Orvane.UI;

/// <summary>Tabs that each show a page. Code can switch them too.</summary>
public sealed class TabToggleGroupController : Component
{
    public Toggle[] TabToggles = [];
    public SceneObject[] TabPages = [];
    public int DefaultTabIndex;
    public bool ControlPages = true; // true to hide all pages but the chosen one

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

    /// <summary>
    /// Shows a page and highlights its tab. -1 switches all tabs off. For a page without a tab, the last tab stays highlighted.
    /// </summary>
    public void SetActiveTab(int activeTabIndex)
    {
        SelectedTabIndex = activeTabIndex;
        if (activeTabIndex < TabToggles.Length)
            for (var i = 0; i < TabToggles.Length; i++) TabToggles[i].SetWithoutNotify(i == activeTabIndex);
        if (ControlPages)
            for (var i = 0; i < TabPages.Length; i++) TabPages[i].SetActive(i == activeTabIndex);
        OnActiveTabChanged.Invoke(activeTabIndex);
    }
}
