/*
 * Builds a text key for each open popup and reports a key that several share; the default patience
 * of zero means that one failing check is enough.
 */
using Orvane.UI;

namespace Tools;

/// <summary>No two popups may show the same text at once.</summary>
public sealed class DuplicatePopupCheck : GameCheck
{
    protected override string? Check(double now)
    {
        if (MenuPopupManager.instance is not { } manager) return null;
        var duplicates = manager.popupPanels.Select(static popup => popup.panelController)
            .Where(static popup => popup is { CurrentState: true, IsClosing: false })
            .GroupBy(TextOf).FirstOrDefault(static alike => alike.Count() > 1);
        return duplicates is null ? null : $"{duplicates.Count()} popups show the same text: {duplicates.Key}";
    }

    private static string TextOf(PopupPanelController popup)
    {
        var texts = popup.GetComponentsInChildren<Label>().Select(static label => label.Text.ReplaceLineEndings(" "));
        // The object's name is part of the key, so equal texts under different names don't count
        // as duplicates.
        return $"{popup.Object.Name}: {string.Join(' ', texts)}";
    }
}
