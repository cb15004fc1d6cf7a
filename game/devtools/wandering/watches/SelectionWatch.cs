namespace FumbleStar;

/// <summary>Whoever steers with keys sees what is selected, and can press it.</summary>
public sealed class SelectionWatch(World world) : Watch(patience: 1.5)
{
    private const double LongestShow = 4; // seconds in which a screen may still count before it can be answered

    private SceneObject? last, known; // known to whoever has seen it, or has taken the mouse: a wheel may have turned it away
    private double since;

    protected override string? Look(double now)
    {
        if (!world.Interface.ShowsSelection) known = world.Interface.Selected;
        if (!world.Interface.ShowsSelection || MatchHands.IsOn || LoadingManager.Instance.loading) return null;
        if (ChestController.instance is { PanelShowing: true } || WaitingPanelController.instance is { waiting: true }) return null;
        if (world.FindComponent<HoldsKeys>() is not null || world.FindComponents<StillHands>().Exists(static hands => !hands.Came)) return null; // nobody can answer yet
        if (world.Interface.Selected is not { } selected) return null; // the next key finds the way
        if (selected != last)
        {
            (last, since) = (selected, now);
            return null; // he is still on his way
        }
        if (selected.GetComponent<Control>() is not { IsUsable: true } control) return now - since > LongestShow ? $"{selected.Path} is selected, and can't be used" : null;
        if (!Hand.IsInSight(control)) return selected == known ? null : $"{selected.Path} is selected, and out of sight";
        known = selected;
        return MenuPopupManager.instance?.Front is { Leaving: false } popup && !control.Transform.IsWithin(popup.Transform) && world.Interface.TopmostAt(Hand.PlaceOf(control.RectTransform).Center)?.Transform.IsWithin(popup.Transform) == true
            ? $"{selected.Path} is selected, and lies below {popup.Object.Name}" : null;
    }
}
