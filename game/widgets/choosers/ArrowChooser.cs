namespace Orvane.UI;

/// <summary>
/// Two arrow buttons that step through options. Keys can do the same while the chooser has the focus:
/// <c>ArrowChooser.Between(panel.Button("previous"), panel.Button("next"), teams.Length).OnCurrentIndexChanged.Add(Show)</c>.
/// </summary>
public sealed class ArrowChooser : Component
{
    public TabToggleGroupController? CollectionParent; // the tabs to step through; null for options without tabs
    public bool WrapAround = true;                     // true to go on from the last option to the first; false to hide the arrow there
    public Color[] ArrowColors = [];                   // colour of both arrows for each option
    public int CurrentIndex;
    public InputPlayer? Keys;                          // player whose left and right keys step through the options; null for no keys

    public readonly Listeners<int> OnCurrentIndexChanged = new();

    private Button arrowLeft = null!, arrowRight = null!;
    private int count;
    private bool focused;

    /// <param name="first">Index of the option at the beginning. <see cref="OnCurrentIndexChanged"/> is not invoked for it.</param>
    public static ArrowChooser Between(Button left, Button right, int count, int first = 0) =>
        left.Transform.Parent!.Object.AddComponent<ArrowChooser>(chooser =>
        {
            (chooser.arrowLeft, chooser.arrowRight, chooser.count, chooser.CurrentIndex) = (left, right, count, first);
            left.Clicked.Add(chooser.Previous);
            right.Clicked.Add(chooser.Next);
        });

    private int Count => CollectionParent?.TabToggles.Length ?? count;

    protected override void OnStart()
    {
        CollectionParent?.SetActiveTab(CurrentIndex);
        DrawArrows();
    }

    public void SetCurrentIndex(int index)
    {
        CurrentIndex = index;
        CollectionParent?.SetActiveTab(index);
        DrawArrows();
        OnCurrentIndexChanged.Invoke(index);
    }

    public void Next() => Step(1);
    public void Previous() => Step(-1);

    private void Step(int by)
    {
        var index = WrapAround ? (CurrentIndex + by + Count) % Count : Math.Clamp(CurrentIndex + by, 0, Count - 1);
        if (index != CurrentIndex) SetCurrentIndex(index);
    }

    private void DrawArrows()
    {
        arrowLeft.Interactable = arrowRight.Interactable = Count > 1;
        if (!WrapAround)
        {
            arrowLeft.Object.SetActive(CurrentIndex > 0);
            arrowRight.Object.SetActive(CurrentIndex < Count - 1);
        }
        if (CurrentIndex >= ArrowColors.Length) return;
        foreach (var arrow in (ReadOnlySpan<Button>)[arrowLeft, arrowRight])
            arrow.GetComponentsInChildren<Image>().Last().Color = ArrowColors[CurrentIndex];
    }

    /// <summary>Sets whether keys step through the options.</summary>
    public void SetFocus(bool focus) => focused = focus;

    protected override void OnFrame()
    {
        if (!focused || Keys is null) return;
        if (Keys["Left"].Pressed) Previous();
        if (Keys["Right"].Pressed) Next();
    }
}
