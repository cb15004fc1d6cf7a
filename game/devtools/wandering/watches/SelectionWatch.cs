namespace FumbleStar;

/// <summary>Whoever steers with keys sees what is selected, and can press it.</summary>
public sealed class SelectionWatch(World world) : Watch(patience: 5)
{
    protected override string? Look(double now)
    {
        if (!world.Interface.ShowsSelection || MiniMenuController.instance is null || !MiniMenuController.IsFree && MenuPopupManager.instance?.Front is null) return null;
        if (ChestController.instance is { PanelShowing: true } || WaitingPanelController.instance is { waiting: true } || LoadingManager.Instance.loading) return null;
        if (world.FindComponent<HoldsKeys>() is not null) return null; // the office is lost, or thinks
        if (world.Interface.Selected is not { } selected) return "nothing is selected";
        if (selected.GetComponent<Control>() is not { IsUsable: true } control) return $"{selected.Path} is selected, and can't be used";
        var place = Hand.PlaceOf(control.RectTransform).Center;
        if (place.X < 0 || place.Y < 0 || place.X > world.Screen.X || place.Y > world.Screen.Y) return $"{selected.Path} is selected, and out of sight";
        return world.Interface.TopmostAt(place) is { } over && MenuPopupManager.instance?.Front is { Leaving: false } popup && over.Transform.IsWithin(popup.Transform) && !control.Transform.IsWithin(popup.Transform)
            ? $"{selected.Path} is selected, and lies below {popup.Object.Name}" : null;
    }
}
