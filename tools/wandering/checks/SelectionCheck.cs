namespace Tools;

/// <summary>For users of a keyboard or controller, the selected control must be visible and usable.</summary>
public sealed class SelectionCheck(World world) : GameCheck(patience: 1.5)
{
    private const double LongestPause = 5; // seconds for which a screen may disable its buttons, as while another team picks in a draft

    // "last" is the control that was selected at the last check. "known" was visible when it was selected, but may have been scrolled away
    // since.
    private SceneObject? last, known;
    private double lastUse; // time at which the selected control was last usable, or became selected

    protected override string? Check(double now)
    {
        if (!world.Interface.ShowsSelection) known = world.Interface.Selected;
        if (!world.Interface.ShowsSelection || MatchBot.CanPlay || LoadingManager.Instance.loading) return null;
        if (ChestController.instance is { PanelShowing: true } || WaitingPanelController.instance is { waiting: true }) return null;
        if (world.FindComponent<FocusTrap>() is not null) return null; // no input is accepted yet
        if (world.Interface.Selected is not { } selected) return null; // nothing is selected yet; the next key press selects a control
        if (selected != last)
        {
            (last, lastUse) = (selected, now);
            return null; // the selection has just moved, and the control may become usable soon
        }
        if (selected.GetComponent<Control>() is not { IsUsable: true } control)
            return now - lastUse > LongestPause ? $"{selected.Path} is selected, and can't be used" : null;
        lastUse = now;
        if (!SimulatedInput.IsInView(control)) return selected == known ? null : $"{selected.Path} is selected, and out of sight";
        known = selected;
        return MenuPopupManager.instance?.TopPopup is { IsClosing: false } popup && !control.Transform.IsWithin(popup.Transform)
            && world.Interface.TopmostAt(SimulatedInput.BoundsOf(control.RectTransform).Center)?.Transform.IsWithin(popup.Transform) == true
            ? $"{selected.Path} is selected, and lies below {popup.Object.Name}" : null;
    }
}
