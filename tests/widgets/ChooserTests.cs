using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.UI;

namespace Tests;

/// <summary>Arrows, keys and rows for choosing one of several things.</summary>
public sealed class ChooserTests : InterfaceFixture
{
    [Theory]
    [InlineData(true, "1 2 0 2")]
    [InlineData(false, "1 2 1")] // no step past the last tab
    public void Arrows_step_through_the_tabs_and_a_key_that_is_held_steps_once(bool wraps, string expected)
    {
        var (left, right) = (Box<Button>(Canvas.Transform, "left", 0, 0, 90, 90), Box<Button>(Canvas.Transform, "right", 200, 0, 90, 90));
        var tabs = Canvas.Object.AddComponent<TabToggleGroupController>(tabs => tabs.TabToggles =
            [.. Enumerable.Range(0, 3).Select(i => Box<Toggle>(Canvas.Transform, $"{i}", i * 100, 200, 90, 90))]);
        var arrows = ArrowChooser.Between(left, right, 0);
        (arrows.CollectionParent, arrows.WrapAround, arrows.Keys) = (tabs, wraps, World.Input.Players[0]);
        var chosen = new List<int>();
        arrows.OnCurrentIndexChanged.Add(chosen.Add);
        Tap(Key.Right); // ignored without the focus
        Click(right);
        arrows.SetFocus(true);
        Do(InputEvent.Press(Key.Right));
        Frames(1);
        Do(InputEvent.Release(Key.Right));
        if (right.Object.ActiveSelf) Click(right);
        Click(left);
        Assert.Equal(expected, string.Join(" ", chosen));
        Assert.Equal(chosen[^1], tabs.SelectedTabIndex);
    }

    [Fact]
    public void Pages_are_turned_by_their_keys_but_not_below_a_popup()
    {
        var turned = 0;
        InputAxisSelector.AddPageKeys(Canvas.Object, () => turned--, () => turned++);
        foreach (var key in (ReadOnlySpan<Key>)[Key.E, Key.E, Key.Q]) Tap(key);
        Assert.Equal(1, turned);
        ModalPanel.Ask("SURE?", "");
        Tap(Key.E);
        Assert.Equal(1, turned);
    }

    [Fact]
    public void An_input_selector_keeps_the_selection_and_reports_each_press_once()
    {
        var heard = new List<string>();
        var (held, other) = (Box<Button>(Canvas.Transform, "held", 0, 0, 90, 90), Box<Button>(Canvas.Transform, "other", 100, 0, 90, 90));
        var keys = Canvas.Object.AddComponent<InputAxisSelector>(keys =>
            (keys.SubmitAxis, keys.CancelAxis, keys.LockSelectionToObject) = ("UISubmit", "UICancel", held.Object));
        keys.OnSubmit.Add(() => heard.Add("yes"));
        keys.OnCancel.Add(() => heard.Add("no"));
        other.Select();
        Frames(0.1);
        Assert.Equal(held.Object, World.Interface.Selected);
        Do(InputEvent.Press(Key.Enter));
        Frames(0.5);
        Do(InputEvent.Release(Key.Enter));
        Tap(Key.Escape);
        Assert.Equal(["yes", "no"], heard);
    }

    [Theory]
    [InlineData(true, "first")]
    [InlineData(false, "second")]
    public void A_panel_selects_its_default_control_or_a_fallback_if_that_is_inactive(bool firstIsThere, string selected)
    {
        var first = Box<Button>(Canvas.Transform, "first", 0, 0, 90, 90);
        var second = Box<Button>(Canvas.Transform, "second", 100, 0, 90, 90);
        first.Object.SetActive(firstIsThere);
        new SceneObject("panel").AddComponent<SelectUIObject>(panel =>
        {
            (panel.DefaultSelected, panel.FallbackSelected) = (first.Object, second.Object);
            (panel.SelectOnEnable, panel.DelaySelect) = (true, true);
        });
        Frames(0.2);
        Assert.Equal(selected, World.Interface.Selected?.Name);
    }

    [Fact]
    public void A_choice_turns_on_after_scrolling_into_sight_and_off_when_scrolled_away()
    {
        var strip = Widgets.ScrollStrip(Canvas.Transform).Sized(500, 200);
        var group = strip.Content.Object.AddComponent<BetterToggleGroup>();
        Toggle[] choices = [.. Enumerable.Range(0, 12).Select(i => Widgets.Choice(strip.Content, group, $"{i}", "icon-ball"))];
        var chooser = strip.Object.AddComponent<ScrollToggleChooser>();
        Frames(0.1);
        chooser.SnapTo(choices[6].RectTransform);
        Frames(0.05);
        Assert.False(group.AnyTogglesOn());
        Frames(2);
        Assert.Equal([choices[6]], group.ActiveToggles());
        Assert.InRange(MiddleOf(choices[6]).X, MiddleOf(strip).X - 250, MiddleOf(strip).X + 250);
        strip.NormalizedPosition += new Vector2(0.03f, 0);
        Frames(0.1);
        Assert.True(group.AnyTogglesOn());
        strip.NormalizedPosition += new Vector2(0.03f, 0);
        Frames(0.1);
        Assert.False(group.AnyTogglesOn());
    }

    /// <summary>The drawing has five places, but the carousel can have any number of items.</summary>
    [Fact]
    public void A_strong_flick_scrolls_past_several_items_and_stops_with_one_in_the_middle()
    {
        var row = Widgets.DrawnPart(Canvas.Transform, "arcade")["levels"].Carousel("machineRolls");
        row.AssignContent(9, static (place, _) => Widgets.Box(place, "ring").Object);
        Frames(0.1);
        Drag(new Vector2(1200, 500), new Vector2(-300, 0), seconds: 0.1);
        Frames(2);
        Assert.InRange(row.Current, 2, 7);
        Assert.Equal(row.RectTransform.ToWorldPoint(new Vector3(row.RectTransform.Rect.Center, 0)).X, MiddleOf(row.Button).X, 2f);
    }

    /// <summary>A mouse wheel turns in whole notches. A touchpad reports a swipe as many small turns or, on Linux, quick notches.</summary>
    [Theory]
    [InlineData(-1f, 3, 1 / 60.0, 3)]
    [InlineData(-0.2f, 40, 0, 1)]
    [InlineData(-1f, 12, 0, 1)]
    public void The_wheel_moves_a_carousel_by_one_item_for_each_notch_or_swipe(float notches, int count, double pause, int item)
    {
        var row = Widgets.DrawnPart(Canvas.Transform, "arcade")["levels"].Carousel("machineRolls");
        row.AssignContent(9, static (place, _) => Widgets.Box(place, "ring").Object);
        Frames(0.1);
        Do(InputEvent.PointerMove(MiddleOf(row.Button)));
        for (var i = 0; i < count; i++)
        {
            Do(InputEvent.Wheel(new Vector2(0, notches)));
            Frames(pause);
        }
        Assert.Equal(item, row.Current);
    }

    /// <summary>In the menu for knockout matches, Enter would otherwise pay for a stadium that the user has scrolled away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_chooses_the_item_that_the_wheel_has_brought_to_the_middle(bool showsFocus)
    {
        var (row, chosen) = (Widgets.DrawnPart(Canvas.Transform, "arcade")["levels"].Carousel("machineRolls"), -1);
        row.AssignContent(9, static (place, _) => Widgets.Box(place, "ring").Object);
        row.onItemSelected.Add(() => chosen = row.Current);
        row.Button.Select();
        Frames(0.5);
        if (showsFocus) Tap(Key.Right); // the first press only shows the focus
        Do(InputEvent.PointerMove(MiddleOf(row.Button)));
        Do(InputEvent.Wheel(new Vector2(0, -1)));
        Frames(1);
        Assert.Equal(1, row.Current);
        Tap(Key.Enter);
        Assert.Equal(1, chosen);
    }

    /// <summary>After a short drag or an interrupted press on another stadium, Enter must not pay for that one.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, -1)] // the key only scrolls to the pressed item
    public void Enter_chooses_no_item_that_has_not_been_in_the_middle(bool drags, int expected)
    {
        var (row, chosen) = (Widgets.DrawnPart(Canvas.Transform, "arcade")["levels"].Carousel("machineRolls"), -1);
        row.AssignContent(9, static (place, _) => Widgets.Box(place, "ring").Object);
        row.onItemSelected.Add(() => chosen = row.Current);
        Frames(0.1);
        var next = MiddleOf(row.FindButton("thing-2"));
        if (drags) Drag(next, new Vector2(-20, 0), seconds: 0.5);
        else Do(InputEvent.PointerDown(next), InputEvent.PointerCancel(next));
        Frames(1);
        Assert.Equal(0, row.Current);
        Tap(Key.Enter);
        Assert.Equal(expected, chosen);
    }
}
