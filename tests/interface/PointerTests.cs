using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Which control a pointer event of a device reaches.</summary>
public sealed class PointerTests : InterfaceFixture
{
    private readonly List<string> clicks = [];

    private Button Button(Transform parent, string name, float x, float y, float width, float height)
    {
        var button = Box<Button>(parent, name, x, y, width, height);
        button.TakesQuickPresses = true;
        button.Clicked.Add(() => clicks.Add(name));
        return button;
    }

    private string TakeClicks()
    {
        var all = string.Join(" ", clicks);
        clicks.Clear();
        return all;
    }

    [Theory]
    [InlineData(140, "tilted")]
    [InlineData(160, "")]
    public void A_tilted_button_in_a_small_window_is_pressed_only_where_it_is_drawn(float fromItsMiddle, string clicked)
    {
        World.Screen = new Vector2(960, 540);
        var button = Button(Canvas.Transform, "tilted", 800, 500, 300, 60);
        button.Transform.Rotation = Angles.AroundZ(45);
        World.RunFrame(0);
        var place = button.Transform.ToWorldPoint(new Vector3(fromItsMiddle, 0, 0));
        Do(InputEvent.PointerDown(new Vector2(place.X, place.Y)));
        Do(InputEvent.PointerUp(new Vector2(place.X, place.Y)));
        Assert.Equal(clicked, TakeClicks());
    }

    [Fact]
    public void The_topmost_element_gets_the_click_unless_it_lets_pointers_through()
    {
        World.Clock.SetScale(TimeReason.Pause, 0);
        var under = Button(Canvas.Transform, "under", 100, 100, 300, 100);
        var cover = Box(Canvas.Transform, "cover", 0, 0, 1920, 1080);
        Click(under);
        Assert.Equal("", TakeClicks());

        cover.CatchesPointers = false;
        Click(under);
        Assert.Equal("under", TakeClicks());

        var group = Box<CanvasGroup>(Canvas.Transform, "group", 0, 0, 1920, 1080);
        var over = Button(group.Transform, "over", 100, 100, 300, 100);
        Click(under);
        Assert.Equal("over", TakeClicks());
        group.Interactable = false;
        Assert.Equal(ControlState.Disabled, over.State);
        Click(under);
        Assert.Equal("", TakeClicks());
        group.CatchesPointers = false;
        Click(under);
        Assert.Equal("under", TakeClicks());

        // A canvas with a higher sorting order covers all of this one, wherever it is in the scene.
        var front = Canvas.Create("front", sortingOrder: 5);
        front.Transform.Object.Transform.SetAsFirstSibling();
        var notice = Button(front.Transform, "notice", 100, 100, 300, 100);
        Click(under);
        Assert.Equal("notice", TakeClicks());
        notice.Object.SetActive(false);
        Click(under);
        Assert.Equal("under", TakeClicks());
    }

    [Fact]
    public void A_resting_mouse_highlights_nothing_while_keys_are_used()
    {
        var (left, right) = (Button(Canvas.Transform, "left", 100, 100, 200, 100), Button(Canvas.Transform, "right", 500, 100, 200, 100));
        Click(left);
        right.Select();
        Tap(Key.Right);
        Assert.Equal((ControlState.Normal, ControlState.Selected), (left.State, right.State));
        Do(InputEvent.PointerMove(MiddleOf(left) + new Vector2(1, 0)));
        Assert.Equal(ControlState.Highlighted, left.State);
    }

    /// <summary>Otherwise, Enter might answer YES while the mouse highlights NO.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)] // as in a popup whose buttons are disabled for the first second
    public void Enter_presses_no_other_button_than_the_one_that_is_highlighted(bool usesKeys, bool isJustEnabled)
    {
        var (yes, no) = (Button(Canvas.Transform, "yes", 100, 100, 200, 100), Button(Canvas.Transform, "no", 500, 100, 200, 100));
        yes.Select();
        if (usesKeys) Tap(Key.Left);
        no.Interactable = !isJustEnabled;
        Do(InputEvent.PointerMove(MiddleOf(no)));
        Frames(1);
        no.Interactable = true;
        Assert.Equal((ControlState.Normal, ControlState.Highlighted), (yes.State, no.State));
        Tap(Key.Enter);
        Assert.Equal("", TakeClicks());
        Assert.Equal((ControlState.Selected, ControlState.Normal), (yes.State, no.State));
        Tap(Key.Enter);
        Assert.Equal("yes", TakeClicks());
    }

    [Fact]
    public void After_a_click_on_a_disabled_button_Enter_selects_another_one_and_then_clicks_it()
    {
        var (sold, other) = (Button(Canvas.Transform, "sold", 100, 100, 200, 100), Button(Canvas.Transform, "other", 500, 100, 200, 100));
        sold.Interactable = false;
        Click(sold);
        Do(InputEvent.PointerMove(default));
        Tap(Key.Enter);
        Assert.Equal(("", ControlState.Selected), (TakeClicks(), other.State));
        Tap(Key.Enter);
        Assert.Equal("other", TakeClicks());
    }

    /// <summary>The animation of a pressed button makes it smaller for a moment. A quick click near the edge ends at that time.</summary>
    [Theory]
    [InlineData(0, false, "button")]
    [InlineData(0, true, "")] // such as a popup that has opened meanwhile
    [InlineData(30, false, "")] // The user has changed their mind.
    public void A_button_that_shrinks_when_it_is_pressed_can_be_clicked_near_its_edge(float moved, bool isCovered, string clicked)
    {
        var button = Button(Canvas.Transform, "button", 100, 100, 300, 100);
        var edge = MiddleOf(button) - new Vector2(0, 48);
        Do(InputEvent.PointerDown(edge));
        button.Transform.LocalScale = new Vector3(1, 0.86f, 1);
        if (isCovered) Box(Canvas.Transform, "cover", 0, 0, 1920, 1080);
        Do(InputEvent.PointerUp(edge - new Vector2(0, moved)));
        Assert.Equal(clicked, TakeClicks());
    }

    /// <summary>
    /// An arrow key first shows from where it moves. The selection also appears again when the mouse leaves the other button.
    /// </summary>
    [Fact]
    public void The_selected_button_looks_selected_only_while_the_mouse_highlights_no_other()
    {
        var buttons = Array.ConvertAll([100, 500, 900], x => Button(Canvas.Transform, $"{x}", x, 100, 200, 100));
        buttons[0].Select();
        Tap(Key.Left);
        AssertHighlighted(0);
        Do(InputEvent.PointerMove(MiddleOf(buttons[2])));
        AssertHighlighted(2);
        Do(InputEvent.PointerMove(default));
        AssertHighlighted(0);
        Do(InputEvent.PointerMove(MiddleOf(buttons[2])));
        Tap(Key.Right);
        AssertHighlighted(0);
        Tap(Key.Right);
        AssertHighlighted(1);

        void AssertHighlighted(int index) =>
            Assert.Equal(buttons[index], Assert.Single(buttons, static button => button.State != ControlState.Normal));
    }

    /// <summary>The game has selected a button, and the user hasn't used keys yet. So the button isn't highlighted.</summary>
    [Theory]
    [InlineData(false, "button")] // the default button of a screen
    [InlineData(true, "")]
    public void Enter_clicks_no_item_of_a_list_that_is_not_highlighted(bool isInList, string clicked)
    {
        var place = Box(Canvas.Transform, "place", 0, 0, 600, 400);
        var contents = Box(place.Transform, "contents", 0, 0, 600, 400);
        if (isInList) place.Object.AddComponent<ScrollView>(list => list.Content = contents.RectTransform);
        Button(contents.Transform, "button", 100, 100, 200, 100).Select();
        Tap(Key.Enter);
        Assert.Equal(clicked, TakeClicks());
        Tap(Key.Enter);
        Assert.Equal("button", TakeClicks());
    }

    [Fact]
    public void A_button_cannot_be_clicked_where_a_mask_hides_it()
    {
        var window = Box<RectMask>(Canvas.Transform, "window", 100, 100, 200, 200);
        var button = Button(window.Transform, "button", 150, 0, 100, 200);
        Do(InputEvent.PointerDown(MiddleOf(button) - new Vector2(25, 0)), InputEvent.PointerUp(MiddleOf(button) - new Vector2(25, 0)));
        Do(InputEvent.PointerDown(MiddleOf(button) + new Vector2(25, 0)), InputEvent.PointerUp(MiddleOf(button) + new Vector2(25, 0)));
        Assert.Equal("button", TakeClicks());
    }

    [Fact]
    public void Two_fingers_press_two_buttons_at_once()
    {
        var left = Button(Canvas.Transform, "left", 100, 800, 200, 200);
        var right = Button(Canvas.Transform, "right", 1600, 800, 200, 200);
        Do(InputEvent.PointerDown(MiddleOf(left), 1));
        Do(InputEvent.PointerDown(MiddleOf(right), 2));
        Assert.Equal((ControlState.Pressed, ControlState.Pressed), (left.State, right.State));
        Do(InputEvent.PointerUp(MiddleOf(right), 2));
        Assert.Equal((ControlState.Pressed, ControlState.Normal), (left.State, right.State));
        Do(InputEvent.PointerCancel(MiddleOf(left), 1));
        Assert.Equal("right", TakeClicks());
        Assert.Equal(ControlState.Normal, left.State);
    }

    [Fact]
    public void A_press_released_outside_the_button_is_no_click()
    {
        var button = Button(Canvas.Transform, "button", 100, 100, 200, 100);
        Drag(MiddleOf(button), new Vector2(20, 10));
        Assert.Equal("button", TakeClicks());
        Drag(MiddleOf(button), new Vector2(400, 0));
        Assert.Equal("", TakeClicks());
    }

    private sealed class Card : Component, IDraggable
    {
        public void OnBeginDrag(Pointer pointer) => Transform.SetAsLastSibling();
        public void OnDrag(Pointer pointer) => Transform.Position = pointer.WorldPositionOn((RectTransform)Transform);
        public void OnEndDrag(Pointer pointer) { }
    }

    private sealed class Held : Component, IHoverable, IPressable, IDraggable
    {
        public readonly List<string> Events = [];

        public bool FollowsPointer => false;

        public void OnPointerEnter(Pointer pointer) => Events.Add("over");
        public void OnPointerDown(Pointer pointer) => Events.Add("down");
        public void OnBeginDrag(Pointer pointer) => Events.Add("drag");
        public void OnDrag(Pointer pointer) { }
        public void OnPointerUp(Pointer pointer) => Events.Add("up");
        public void OnEndDrag(Pointer pointer) => Events.Add(pointer.IsReleased ? "dropped" : "lost");
        public void OnPointerExit(Pointer pointer) => Events.Add("left");
        protected override void OnDisable() => Events.Add("gone");
    }

    [Fact]
    public void An_element_hidden_or_destroyed_during_a_drag_gets_the_events_that_end_it()
    {
        var page = Box(Canvas.Transform, "page", 0, 0, 1920, 1080).Object;
        var thing = Box<Held>(page.Transform, "thing", 100, 100, 200, 200);
        Take();
        page.SetActive(false);
        Do(InputEvent.PointerMove(MiddleOf(thing)));
        page.SetActive(true);
        Do(InputEvent.PointerMove(MiddleOf(thing) + new Vector2(50, 0))); // the finger has stayed down
        Do(InputEvent.PointerUp(MiddleOf(thing)));
        Assert.Equal("over down drag up lost left gone drag over dropped", string.Join(" ", thing.Events));

        thing.Events.Clear();
        Take();
        page.Destroy();
        Do(InputEvent.PointerUp(MiddleOf(thing)));
        Assert.Equal("down drag up lost left gone", string.Join(" ", thing.Events));

        void Take() => Do(InputEvent.PointerDown(MiddleOf(thing)), InputEvent.PointerMove(MiddleOf(thing) + new Vector2(50, 0)));
    }

    private sealed class Slot : Component, IDropTarget
    {
        public SceneObject? Holds;
        public void OnDrop(Pointer pointer) => Holds = pointer.Dragged;
    }

    [Fact]
    public void A_dragged_card_follows_the_pointer_and_drops_into_the_slot_below_it()
    {
        var slot = Box<Slot>(Canvas.Transform, "slot", 900, 300, 300, 300);
        var card = Box<Card>(Canvas.Transform, "card", 100, 300, 200, 300);
        World.RunFrame(0);

        Vector2 from = new(200, 1080 - 450), to = new(1000, 1080 - 400);
        Do(InputEvent.PointerDown(from));
        Do(InputEvent.PointerMove(to));
        Assert.Equal("900 250 200 300", PlaceOf((RectTransform)card.Transform));
        Do(InputEvent.PointerUp(to));
        Assert.Same(card.Object, slot.Holds);
    }
}
