namespace Tools;

/// <summary>Input device of a simulated user.</summary>
public enum Device { Mouse, Keyboard, Controller, Touch }

/// <summary>
/// Simulates the input of a user with one device. Mouse and touch screen press a control directly. Keyboard and controller first select the
/// control by arrow keys.
/// </summary>
/// <param name="wait">Runs the game for a number of seconds.</param>
public sealed class SimulatedInput(World world, Action<double> wait, Device device)
{
    private static readonly (Key Press, Key Back, Key Pause, Key[] Arrows)[] keys =
    [
        default,
        (Key.Enter, Key.Escape, Key.Escape, [Key.Left, Key.Right, Key.Up, Key.Down]),
        (Key.PadSouth, Key.PadEast, Key.PadStart, [Key.PadLeft, Key.PadRight, Key.PadUp, Key.PadDown]),
        default,
    ];

    /// <summary>Names of buttons that leave a screen or popup. If there are several, the first in this list is pressed.</summary>
    public static readonly string[] Exits = ["no", "close", "cancel", "done", "later", "leave", "back"];

    private Vector2 lastClick;

    public World World => world;

    /// <summary>True for mouse and touch screen, false for keyboard and controller.</summary>
    public bool IsPointer => device is Device.Mouse or Device.Touch;

    private (Key Press, Key Back, Key Pause, Key[] Arrows) Keys => keys[(int)device];
    private int PointerId => device == Device.Touch ? 1 : 0;

    public void Wait(double seconds) => wait(seconds);

    public Button? Find(string name) => world.FindComponents<Button>().Find(button => button.Object.Name == name && button.IsUsable);

    /// <summary>Presses a control.</summary>
    /// <returns>False if the device selects controls by arrow keys, and they don't lead to this control.</returns>
    public bool TryPress(Control control, double held = 0.05, double after = 0.15)
    {
        if (IsPointer) Click(PointOn(control) ?? BoundsOf(control.RectTransform).Center, held, after);
        else if (SelectByArrows(control)) Tap(Keys.Press, held, after);
        else return false;
        return true;
    }

    /// <summary>Repeats the last press at the same place, even if another control is there now.</summary>
    public void PressAgain(double held = 1 / 30.0)
    {
        if (IsPointer) Click(lastClick, held, 1 / 30.0);
        else Tap(Keys.Press, held, 1 / 30.0);
    }

    /// <summary>True if <see cref="PressAgain"/> would press another control than the given one.</summary>
    public bool TargetHasChanged(Control pressed)
    {
        var target = IsPointer ? world.Interface.TopmostAt(lastClick)?.Object : world.Interface.Selected;
        return target?.GetComponentInParent<Control>() is { } met && met != pressed;
    }

    /// <summary>Continues a screen that accepts any press: clicks at a fixed point, or presses the confirm key.</summary>
    public void PressAnything()
    {
        if (IsPointer) Click(new Vector2(300, 300));
        else Tap(Keys.Press);
    }

    /// <summary>Leaves a screen or popup, by key or by a visible exit button.</summary>
    /// <returns>False if the device is a pointer, and no exit button is visible.</returns>
    public bool GoBack()
    {
        if (IsPointer)
            return VisibleControls().Where(static control => Exits.Contains(control.Object.Name))
                .MinBy(static control => Array.IndexOf(Exits, control.Object.Name)) is { } exit && TryPress(exit);
        Tap(Keys.Back);
        return true;
    }

    /// <summary>Pauses a match. The pause button appears at the kick-off, so a pointer first skips the introduction.</summary>
    public void Pause()
    {
        const string button = "MenuGameplay/control-pause";
        for (var tries = 0; IsPointer && Find(button) is null && tries < 60; tries++) PressAnything();
        if (!IsPointer) Tap(Keys.Pause);
        else if (Find(button) is { } pause) TryPress(pause);
    }

    /// <summary>Continues the opening of a pack: collects its cards, closes a popup that covers it, or presses anywhere.</summary>
    public void ContinueUnpacking()
    {
        if (!IsPointer) PressAnything();
        else if (VisibleControls().Find(static control => control.Object.Name == "collect") is { } collect) TryPress(collect);
        else if (!GoBack()) PressAnything(); // GoBack closes a popup that covers the pack
    }

    /// <summary>True if the control can be pressed with this device. A keyboard or controller also selects the control.</summary>
    public bool CanReach(Control control) => IsPointer ? PointOn(control) is not null : SelectByArrows(control);

    // --- Keys ---

    /// <summary>
    /// Selects a control by arrow keys. Presses the arrow that points towards the control, or another one if that arrow has led back to the
    /// same place. Returns false if the control can't be reached.
    /// </summary>
    private bool SelectByArrows(Control control)
    {
        while (device == Device.Keyboard && world.Input.IsTyping && world.Interface.Selected != control.Object)
            Tap(Key.Tab); // leaves the text field, in which arrow keys only move the caret
        var tried = new Dictionary<(SceneObject?, int), int>();
        for (var steps = 0; world.Interface.Selected != control.Object; steps++)
        {
            if (steps == 80) return false;
            var from = world.Interface.Selected;
            var way = BoundsOf(control.RectTransform).Center - (from?.Transform is RectTransform rect ? BoundsOf(rect).Center : default);
            var ahead = (ReadOnlySpan<float>)[-way.X, way.X, way.Y, -way.Y];
            var best = 0;
            for (var arrow = 1; arrow < 4; arrow++)
                if (Cost(arrow, ahead) < Cost(best, ahead)) best = arrow;
            tried[(from, best)] = tried.GetValueOrDefault((from, best)) + 1;
            Tap(Keys.Arrows[best], 1 / 30.0, 1 / 30.0);
        }
        return true;

        float Cost(int arrow, ReadOnlySpan<float> ahead) =>
            10_000 * tried.GetValueOrDefault((world.Interface.Selected, arrow)) - ahead[arrow];
    }

    public void Tap(Key key, double held = 0.05, double after = 0.15)
    {
        world.Input.Push(InputEvent.Press(key));
        wait(held);
        world.Input.Push(InputEvent.Release(key));
        wait(after);
    }

    // --- The mouse, and fingers ---

    /// <summary>
    /// Returns a point at which a control can be pressed: its centre, or another one if that is covered; null if there is none.
    /// </summary>
    private Vector2? PointOn(Control control)
    {
        var place = BoundsOf(control.RectTransform);
        ReadOnlySpan<Vector2> parts = [new(0.5f, 0.5f), new(0.5f, 0.25f), new(0.5f, 0.75f), new(0.25f, 0.5f), new(0.75f, 0.5f)];
        foreach (var part in parts)
        {
            var point = new Vector2(place.X + part.X * place.Width, place.Y + part.Y * place.Height);
            if (device == Device.Mouse)
            {
                world.Input.Push(InputEvent.PointerMove(point));
                wait(1 / 30.0);
            }
            if (IsVisibleAt(point, control)) return point;
        }
        return null;
    }

    private bool IsVisibleAt(Vector2 point, Control control) =>
        IsInWindow(point, world) && world.Interface.TopmostAt(point) is { } over && over.Transform.IsWithin(control.Transform);

    /// <summary>Returns all usable controls whose centre is visible.</summary>
    public List<Control> VisibleControls() =>
        [
            .. world.FindComponents<Control>()
                .Where(control => control.IsUsable && IsVisibleAt(BoundsOf(control.RectTransform).Center, control)),
        ];

    /// <summary>True if the middle of an element is in the window and not scrolled out of its list. It may still be covered.</summary>
    public static bool IsInView(InterfaceComponent element) => element.World.Interface.IsInView(element.RectTransform);

    private static bool IsInWindow(Vector2 point, World world) =>
        point.X > 0 && point.Y > 0 && point.X < world.Screen.X && point.Y < world.Screen.Y;

    public void Click(Vector2 place, double held = 0.05, double after = 0.15)
    {
        lastClick = place;
        world.Input.Push(InputEvent.PointerDown(place, PointerId));
        wait(held);
        world.Input.Push(InputEvent.PointerUp(place, PointerId));
        wait(after);
    }

    /// <summary>Drags with the mouse within 0.2 seconds.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        const int steps = 6;
        world.Input.Push(InputEvent.PointerMove(from));
        world.Input.Push(InputEvent.PointerDown(from));
        for (var step = 1; step <= steps; step++)
        {
            wait(1 / 30.0);
            world.Input.Push(InputEvent.PointerMove(Vector2.Lerp(from, to, (float)step / steps)));
        }
        wait(1 / 30.0);
        world.Input.Push(InputEvent.PointerUp(to));
    }

    public static Rect BoundsOf(RectTransform rect) => rect.WorldBounds();
}
