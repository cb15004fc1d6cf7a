namespace Tools;

/// <summary>
/// Uses mouse, keyboard and controller in turn, as users do who reach for another device. Then presses a confirm key, perhaps while a page
/// or carousel still moves, and checks that it acts on the highlighted control.
/// </summary>
internal sealed class MixedDevices(SimulatedSession session)
{
    private const double Frame = 1 / 30.0;
    private const int MostSteps = 4;    // inputs before the confirm key
    private const int NearControls = 4; // number of controls that count as near the selected one; it is one of them

    /// <summary>Keys that move the selection, or turn a page.</summary>
    private static readonly Key[] navigationKeys =
    [
        Key.Left, Key.Right, Key.Up, Key.Down, Key.Q, Key.E,
        Key.PadLeft, Key.PadRight, Key.PadUp, Key.PadDown, Key.PadRightShoulder,
    ];

    private static readonly Key[] confirmKeys = [Key.Enter, Key.Space, Key.PadSouth];
    private static readonly double[] pauses = [Frame, 0.1, 0.2, 0.5, 1];

    private readonly HighlightCheck check = new(session.World);
    private readonly SimulatedInput mouse = new(session.World, session.RunFor, Device.Mouse);
    private readonly SimulatedInput keys = new(session.World, session.RunFor, Device.Keyboard);

    private SeededRandom Random => session.Random;

    public void Confirm()
    {
        for (var steps = Random.Range(1, MostSteps + 1); steps > 0; steps--)
        {
            UseAnyDevice();
            session.RunFor(Random.Pick(pauses));
        }
        var key = Random.Pick(confirmKeys);
        session.LogAction($"confirms with {key}");
        session.OnPress(null);
        if (check.PressAndCheck(key, session.RunFor) is { } fault) session.ReportFault(nameof(HighlightCheck), fault);
    }

    private void UseAnyDevice()
    {
        var input = session.World.Input;
        switch (Random.Range(0, 8))
        {
            case 0 or 1:
                if (PickControl() is not { } control) return;
                session.LogAction($"moves the mouse to {control.Object.Name}");
                input.Push(InputEvent.PointerMove(MiddleOf(control)));
                break;
            case 2 or 3:
                session.LogAction("moves the mouse out of the window");
                input.Push(InputEvent.PointerMove(new Vector2(-20, session.World.Screen.Y / 2)));
                break;
            case 4:
                if (PickControl() is not { } scrolled) return;
                session.LogAction($"turns the mouse wheel over {scrolled.Object.Name}");
                input.Push(InputEvent.PointerMove(MiddleOf(scrolled)));
                input.Push(InputEvent.Wheel(new Vector2(0, Random.NextBool(0.5f) ? -1 : 1)));
                break;
            case 5:
                if (PickControl() is not { } dragged) return;
                session.LogAction($"drags {dragged.Object.Name}");
                session.OnPress(dragged); // a short drag counts as a click
                var way = new Vector2(Random.Range(-0.3f, 0.3f) * session.World.Screen.X, 0);
                mouse.Drag(MiddleOf(dragged), MiddleOf(dragged) + way);
                break;
            default:
                var key = Random.Pick(navigationKeys);
                session.LogAction($"presses {key}");
                keys.Tap(key, held: Frame, after: 0);
                break;
        }
    }

    /// <summary>Picks a visible control, mostly one near the selected one, such as another card of the same row.</summary>
    private Control? PickControl()
    {
        var seen = mouse.VisibleControls();
        if (seen.Count == 0) return null;
        if (session.World.Interface.Selected?.GetComponent<Control>() is not { } selected || Random.NextBool(0.3f))
            return Random.Pick(seen);
        return Random.Pick([.. seen.OrderBy(control => Vector2.Distance(MiddleOf(control), MiddleOf(selected))).Take(NearControls)]);
    }

    private static Vector2 MiddleOf(Control control) => SimulatedInput.BoundsOf(control.RectTransform).Center;
}
