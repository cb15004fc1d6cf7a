namespace FumbleStar;

/// <summary>No two popups may show the same text at once.</summary>
public sealed class DuplicatePopupCheck : GameCheck
{
    protected override string? Check(double now) =>
        MenuPopupManager.instance?.popupPanels.Select(static popup => popup.panelController).Where(static popup => popup is { CurrentState: true, IsClosing: false })
            .GroupBy(static popup => $"{popup.Object.Name}: {string.Join(' ', popup.GetComponentsInChildren<Label>().Select(static label => label.Text.ReplaceLineEndings(" ")))}")
            .FirstOrDefault(static alike => alike.Count() > 1) is { } duplicates ? $"{duplicates.Count()} popups show the same text: {duplicates.Key}" : null;
}
