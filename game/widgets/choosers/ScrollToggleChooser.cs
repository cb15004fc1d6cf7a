namespace Orvane.UI;

/// <summary>Switches on a toggle in a scroll view after it has been scrolled into view. Scrolling away switches all toggles off.</summary>
public sealed class ScrollToggleChooser : InterfaceComponent
{
    public float scrollTolerance = 0.05f; // share of the scroll range by which the user can scroll before the toggles are switched off

    /// <summary>Invoked with the toggle that has been scrolled into view.</summary>
    public readonly Listeners<Transform> OnSnap = new();

    private ScrollView scrollRect = null!;
    private Vector2 lastPosition;
    private Routine? snapping;

    protected override void OnWake()
    {
        scrollRect = GetComponent<ScrollView>()!;
        scrollRect.Changed.Add(ScrollPositionChanged);
    }

    public void SnapTo(RectTransform target)
    {
        scrollRect.Reveal(target);
        RestartRoutine(ref snapping, Snap(target));
    }

    private IEnumerator<Wait> Snap(RectTransform target)
    {
        do
        {
            lastPosition = scrollRect.NormalizedPosition;
            yield return Wait.EndOfFrame;
        }
        while (scrollRect.NormalizedPosition != lastPosition);
        target.Object.GetComponent<Toggle>()!.On = true;
        OnSnap.Invoke(target);
    }

    private void ScrollPositionChanged(Vector2 position)
    {
        if (snapping is null or { Done: true } && Vector2.Distance(position, lastPosition) > scrollTolerance) CloseToggles();
    }

    public void CloseToggles() => GetComponentInChildren<BetterToggleGroup>()?.SetAllTogglesOff();
}
