using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Polls keyboard, mouse and controllers once a frame, and passes their events to the engine's input.</summary>
public sealed class PlayerDevices(Input input)
{
    /// <summary>
    /// Dead zone of analog sticks, and the position that counts as fully pushed, as shares of their full movement. Some sticks don't quite
    /// reach the end.
    /// </summary>
    private const float StickDeadZone = 0.2f, StickEnd = 0.95f;

    /// <summary>Smaller movements of sticks and triggers are ignored, as their position is never quite steady.</summary>
    private const float SmallestMovement = 0.01f;

    private readonly List<(KeyboardKey Code, Key Key)> keysDown = [];
    private readonly HashSet<KeyboardKey> missedReleases = []; // keys that are up, although Raylib still reports them as down
    private readonly KeyboardGrab grab = new();
    private readonly float[,] padValues = new float[Input.MostPads, Keys.Count];
    private readonly ShortClickDetector shortClickDetector = ShortClickDetector.OfThisSystem();
    private Vector2 mouse;
    private bool mouseDown;

    /// <summary>True while the screen is locked, so that the game gets no keys.</summary>
    public bool IsScreenLocked => grab.IsScreenLocked;

    public void Poll()
    {
        var clicked = shortClickDetector.Pressed();
        Raylib.PollInputEvents();
        if (grab.HasEnded()) ReleaseKeys();
        PollKeys();
        PollMouse(clicked);
        for (var pad = 0; pad < Input.MostPads; pad++) PollPad(pad);
    }

    /// <summary>
    /// Passes presses and typed characters in the order of the keys. Raylib has separate queues for both, but no common order. This matters
    /// at low frame rates: a character must not follow the Enter key that ends the text.
    /// </summary>
    private void PollKeys()
    {
        // Repetitions come first, because a key stops repeating when another one is pressed.
        foreach (var (code, key) in keysDown)
            if (Raylib.IsKeyPressedRepeat(code)) input.Push(InputEvent.Repeat(key));
        // If the window has missed the release of a key, Raylib reports the next press as a repetition.
        foreach (var code in missedReleases)
        {
            var isPressed = Raylib.IsKeyPressedRepeat(code);
            if (isPressed) Press(code);
            if (isPressed || !Raylib.IsKeyDown(code)) missedReleases.Remove(code);
        }

        // Presses are read from Raylib's queue, so that quick ones aren't missed. Releases are read from the state of each pressed key.
        var pressed = ReadQueue(Raylib.GetKeyPressed).ConvertAll(static code => (KeyboardKey)code);
        var characters = new Queue<int>(ReadQueue(Raylib.GetCharPressed));
        // If there are more characters than keys for them, the first ones come from a key that was held down before.
        var typingKeys = pressed.Count(CanType);
        while (characters.Count > typingKeys) input.Push(InputEvent.Type(characters.Dequeue()));
        foreach (var code in pressed)
        {
            Press(code);
            if (CanType(code) && characters.TryDequeue(out var character)) input.Push(InputEvent.Type(character));
        }

        for (var i = keysDown.Count - 1; i >= 0; i--)
        {
            var (code, key) = keysDown[i];
            if (Raylib.IsKeyDown(code)) continue;
            keysDown.RemoveAt(i);
            input.Push(InputEvent.Release(key));
        }
    }

    /// <summary>Releases all keys, because the window has missed their release.</summary>
    private void ReleaseKeys()
    {
        foreach (var (code, key) in keysDown)
        {
            input.Push(InputEvent.Release(key));
            missedReleases.Add(code);
        }
        keysDown.Clear();
    }

    private static List<int> ReadQueue(Func<int> next)
    {
        var read = new List<int>();
        for (var value = next(); value != 0; value = next()) read.Add(value);
        return read;
    }

    private void Press(KeyboardKey code)
    {
        if (IsFullScreenKey(code)) GameWindow.ToggleFullScreen();
        else if (KeyCodes.TryGetValue(code, out var key))
        {
            if (keysDown.Remove((code, key))) input.Push(InputEvent.Release(key));
            keysDown.Add((code, key));
            input.Push(InputEvent.Press(key));
        }
    }

    /// <summary>True for keys that type a character, at least on some keyboards.</summary>
    private static bool CanType(KeyboardKey key) =>
        key < KeyboardKey.Escape || key is >= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual and not KeyboardKey.KpEnter;

    private bool IsFullScreenKey(KeyboardKey code) =>
        code == KeyboardKey.F11
        || code == KeyboardKey.Enter && keysDown.Exists(static down => down.Key is Key.LeftAlt or Key.RightAlt);

    private void PollMouse(bool clicked)
    {
        var place = GameWindow.Mouse;
        if (place != mouse) input.Push(InputEvent.PointerMove(mouse = place));

        bool down = Raylib.IsMouseButtonDown(MouseButton.Left);
        var quick = clicked && !down && !mouseDown && Raylib.IsCursorOnScreen() && GameWindow.IsFocused;
        if (quick || down && !mouseDown) input.Push(InputEvent.PointerDown(mouse));
        // If the button is released because the window has lost the focus, the press doesn't count as a click.
        if (quick || !down && mouseDown)
            input.Push(GameWindow.IsFocused ? InputEvent.PointerUp(mouse) : InputEvent.PointerCancel(mouse));
        mouseDown = down;

        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) input.Push(InputEvent.Wheel(wheel));
    }

    private void PollPad(int pad)
    {
        bool there = Raylib.IsGamepadAvailable(pad);
        if (there != input.PadNames[pad] is not null)
        {
            input.PlugPad(pad, there ? Raylib.GetGamepadName_(pad) : null);
            for (var key = 0; key < Keys.Count; key++) padValues[pad, key] = 0;
        }
        if (!there) return;

        foreach (var (button, key) in PadButtons) SetPad(pad, key, Raylib.IsGamepadButtonDown(pad, button) ? 1 : 0);
        SetPad(pad, Key.PadLeftTrigger, ToTriggerValue(Raylib.GetGamepadAxisMovement(pad, GamepadAxis.LeftTrigger)));
        SetPad(pad, Key.PadRightTrigger, ToTriggerValue(Raylib.GetGamepadAxisMovement(pad, GamepadAxis.RightTrigger)));
        SetStick(pad, GamepadAxis.LeftX, Key.PadLeftStickLeft, Key.PadLeftStickRight);
        SetStick(pad, GamepadAxis.LeftY, Key.PadLeftStickUp, Key.PadLeftStickDown);
        SetStick(pad, GamepadAxis.RightX, Key.PadRightStickLeft, Key.PadRightStickRight);
        SetStick(pad, GamepadAxis.RightY, Key.PadRightStickUp, Key.PadRightStickDown);
    }

    /// <summary>
    /// Converts the position of a trigger's axis, from −1 (released) to 1, to a value from 0 to 1. For controllers without triggers, Raylib
    /// reports exactly 0, which must not count as half pressed.
    /// </summary>
    public static float ToTriggerValue(float position) => position == 0 ? 0 : (position + 1) / 2;

    private void SetStick(int pad, GamepadAxis axis, Key negative, Key positive)
    {
        var value = Raylib.GetGamepadAxisMovement(pad, axis);
        var pushed = Math.Clamp((MathF.Abs(value) - StickDeadZone) / (StickEnd - StickDeadZone), 0, 1);
        SetPad(pad, negative, value < 0 ? pushed : 0);
        SetPad(pad, positive, value > 0 ? pushed : 0);
    }

    private void SetPad(int pad, Key key, float value)
    {
        if (!GameWindow.IsFocused) value = 0; // ignores controllers while the window has no focus, as the system still reports their state
        ref var known = ref padValues[pad, (int)key];
        if (value == known || value is > 0 and < 1 && MathF.Abs(value - known) < SmallestMovement) return;
        known = value;
        input.Push(InputEvent.MoveAxis(key, value, pad));
    }

    private static readonly (GamepadButton Button, Key Key)[] PadButtons =
    [
        (GamepadButton.RightFaceDown, Key.PadSouth), (GamepadButton.RightFaceRight, Key.PadEast),
        (GamepadButton.RightFaceLeft, Key.PadWest), (GamepadButton.RightFaceUp, Key.PadNorth),
        (GamepadButton.LeftFaceLeft, Key.PadLeft), (GamepadButton.LeftFaceRight, Key.PadRight),
        (GamepadButton.LeftFaceUp, Key.PadUp), (GamepadButton.LeftFaceDown, Key.PadDown),
        (GamepadButton.LeftTrigger1, Key.PadLeftShoulder), (GamepadButton.RightTrigger1, Key.PadRightShoulder),
        (GamepadButton.MiddleLeft, Key.PadSelect), (GamepadButton.MiddleRight, Key.PadStart), (GamepadButton.Middle, Key.PadHome),
        (GamepadButton.LeftThumb, Key.PadLeftStick), (GamepadButton.RightThumb, Key.PadRightStick),
    ];

    private static readonly Dictionary<KeyboardKey, Key> KeyCodes = MakeKeyCodes();

    private static Dictionary<KeyboardKey, Key> MakeKeyCodes()
    {
        var codes = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Up] = Key.Up, [KeyboardKey.Down] = Key.Down,
            [KeyboardKey.Space] = Key.Space, [KeyboardKey.Enter] = Key.Enter,
            [KeyboardKey.Escape] = Key.Escape, [KeyboardKey.Tab] = Key.Tab,
            [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Insert] = Key.Insert, [KeyboardKey.Delete] = Key.Delete,
            [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End,
            [KeyboardKey.PageUp] = Key.PageUp, [KeyboardKey.PageDown] = Key.PageDown,
            [KeyboardKey.LeftShift] = Key.LeftShift, [KeyboardKey.RightShift] = Key.RightShift,
            [KeyboardKey.LeftControl] = Key.LeftControl, [KeyboardKey.RightControl] = Key.RightControl,
            [KeyboardKey.LeftAlt] = Key.LeftAlt, [KeyboardKey.RightAlt] = Key.RightAlt,
            [KeyboardKey.LeftSuper] = Key.LeftSystem, [KeyboardKey.RightSuper] = Key.RightSystem,
            [KeyboardKey.CapsLock] = Key.CapsLock, [KeyboardKey.PrintScreen] = Key.PrintScreen,
            [KeyboardKey.Pause] = Key.Pause, [KeyboardKey.KeyboardMenu] = Key.Menu,
            [KeyboardKey.Minus] = Key.Minus, [KeyboardKey.Equal] = Key.Equal,
            [KeyboardKey.LeftBracket] = Key.LeftBracket, [KeyboardKey.RightBracket] = Key.RightBracket,
            [KeyboardKey.Backslash] = Key.Backslash,
            [KeyboardKey.Semicolon] = Key.Semicolon, [KeyboardKey.Apostrophe] = Key.Apostrophe, [KeyboardKey.Grave] = Key.Grave,
            [KeyboardKey.Comma] = Key.Comma, [KeyboardKey.Period] = Key.Period, [KeyboardKey.Slash] = Key.Slash,
            [KeyboardKey.KpDecimal] = Key.NumpadDecimal, [KeyboardKey.KpDivide] = Key.NumpadDivide,
            [KeyboardKey.KpMultiply] = Key.NumpadMultiply, [KeyboardKey.KpSubtract] = Key.NumpadSubtract,
            [KeyboardKey.KpAdd] = Key.NumpadAdd, [KeyboardKey.KpEnter] = Key.NumpadEnter,
        };
        AddRow(KeyboardKey.A, Key.A, Key.Z);
        AddRow(KeyboardKey.Zero, Key.Digit0, Key.Digit9);
        AddRow(KeyboardKey.F1, Key.F1, Key.F12);
        AddRow(KeyboardKey.Kp0, Key.Numpad0, Key.Numpad9);
        return codes;

        void AddRow(KeyboardKey first, Key from, Key to)
        {
            for (var key = from; key <= to; key++) codes[first + (key - from)] = key;
        }
    }
}
