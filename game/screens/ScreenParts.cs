using Orvane.UI;

namespace FumbleStar;

/// <summary>Extension methods that turn parts of a screen's layout into text fields and tabs.</summary>
public static class ScreenParts
{
    /// <summary>
    /// Turns a drawn label into a text field. The drawn text is the initial content. A phone's on-screen keyboard moves the screen up.
    /// </summary>
    public static InputField Field(this DrawnPart page, string name)
    {
        var line = page[name];
        if (line.Object.GetComponentInChildren<InputField>(includeInactive: true) is { } field) return field;
        line.Object.GetComponentInParent<ScreenView>()?.Object.GetOrAddComponent<AdjustTransformForOnScreenKeyboard>();
        return DrawnTextFields.Line(line.Box);
    }

    /// <summary>
    /// Turns drawn boxes into tabs. The first one is active. If pages are given, each tab shows its own. Q and E, or the shoulder buttons,
    /// switch tabs too.
    /// </summary>
    public static TabToggleGroupController Tabs(this DrawnPart row, string[] names, params SceneObject[] pages)
    {
        var group = row.Object.AddComponent<BetterToggleGroup>();
        var tabs = row.Object.AddComponent<TabToggleGroupController>(tabs =>
        {
            tabs.TabPages = pages;
            tabs.TabToggles = [.. names.Select(name => DrawnButtons.Tab(row[name].Box, group))];
        });
        InputAxisSelector.AddPageKeys(row.Object, () => Turn(-1), () => Turn(1));
        return tabs;

        void Turn(int step)
        {
            if (tabs.SelectedTabIndex + step is >= 0 and var next && next < names.Length) tabs.SetActiveTab(next);
        }
    }
}

/// <summary>Moves a screen up while a phone's on-screen keyboard would cover the text field that has the focus.</summary>
public sealed class AdjustTransformForOnScreenKeyboard : InterfaceComponent
{
    private const float Margin = 24; // canvas units between the on-screen keyboard and the text field

    private float lifted; // canvas units by which the screen is moved up now

    protected override void OnFrame()
    {
        var hidden = 0f;
        var focus = World.Interface.Selected.OrNull();
        var keyboard = PlatformServices.OnScreenKeyboard;
        if (keyboard.Height > 0 && focus is { Transform: RectTransform line } && focus.GetComponent<InputField>() is not null)
            hidden = MathF.Max(0, (keyboard.Top - line.WorldBounds().Y) / RectTransform.WorldScale.Y + lifted + Margin);
        if (hidden == lifted) return;
        RectTransform.AnchoredPosition += new Vector2(0, hidden - lifted);
        lifted = hidden;
    }
}
