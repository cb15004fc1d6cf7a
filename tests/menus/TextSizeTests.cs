using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Texts on every screen, popup and page of the menu, with the data of an advanced user.</summary>
public sealed class TextSizeTests() : GameWithServerFixture(development: true)
{
    private const float SmallestCapitals = 12.5f; // pixels in a window of 1920 x 1080

    [Fact]
    public void Every_text_of_the_menu_fits_into_its_space_at_a_readable_size()
    {
        World.Scenes.Load(MenuSample.Name);
        Frames(4);
        HashSet<string> faults = [];
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            MiniMenuController.instance!.ShowMenu(MiniMenuController.Home);
            Frames(0.5);
            MenuSample.Open(view);
            Frames(1);
            var shown = World.FindComponents<ScreenView>().Find(screen => screen.GetType() == view)!;
            foreach (var label in shown.GetComponentsInChildren<Label>())
                if (FindFault(label) is { } fault) faults.Add($"{view.Name}: \"{label.Text}\" {fault}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static string? FindFault(Label label)
    {
        if (label.Text == "") return null;
        var (size, smallest) = (label.UsedSize, label.SmallestSize);
        label.SmallestSize = 0; // so that the whole text is measured, not the part that is shown
        var width = label.MeasuredSize.X * size / label.Size;
        label.SmallestSize = smallest;
        if (smallest > 0 && !label.Wraps && width > label.RectTransform.Size.X + 1) return "is cut off";
        var capitals = size * label.RectTransform.WorldScale.Y;
        return capitals is > 0 and < SmallestCapitals ? $"is only {capitals:0.0} pixels high" : null;
    }
}
