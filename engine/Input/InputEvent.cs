using System.Numerics;

namespace Engine;

public enum InputKind : byte
{
    /// <summary>A key, button or stick went to a new <see cref="InputEvent.Value"/>.</summary>
    Key,

    /// <summary>A key that is held down repeats itself, as in a text field.</summary>
    KeyRepeat,

    /// <summary>A character was typed.</summary>
    Text,

    PointerDown,
    PointerMove,
    PointerUp,

    /// <summary>The press was interrupted, as when the window loses the focus, and is no click.</summary>
    PointerCancel,

    Wheel,
}

/// <summary>One event of a device, an input file or a test.</summary>
public readonly record struct InputEvent
{
    public InputKind Kind { get; private init; }

    /// <summary>Real seconds since the world began, given when a frame takes the event in.</summary>
    public double Time { get; internal init; }

    public Key Key { get; private init; }

    /// <summary>Which controller it was, from 0.</summary>
    public int Pad { get; private init; }

    /// <summary>How far the key is pressed: 0 or 1, and all between for sticks and triggers.</summary>
    public float Value { get; private init; }

    /// <summary>A typed character, as its Unicode number.</summary>
    public int Character { get; private init; }

    /// <summary>0 is the mouse; a touch screen's fingers count from 1.</summary>
    public int Finger { get; private init; }

    /// <summary>Where the pointer is, in pixels from the screen's lower left corner; for the wheel, how many notches it turned.</summary>
    public Vector2 Position { get; private init; }

    public static InputEvent Press(Key key, int pad = 0) => MoveAxis(key, 1, pad);
    public static InputEvent Release(Key key, int pad = 0) => MoveAxis(key, 0, pad);
    public static InputEvent MoveAxis(Key key, float value, int pad = 0) => new() { Kind = InputKind.Key, Key = key, Value = value, Pad = pad };
    public static InputEvent Repeat(Key key) => new() { Kind = InputKind.KeyRepeat, Key = key, Value = 1 };
    public static InputEvent Type(int character) => new() { Kind = InputKind.Text, Character = character };
    public static InputEvent PointerDown(Vector2 position, int finger = 0) => Pointer(InputKind.PointerDown, position, finger);
    public static InputEvent PointerMove(Vector2 position, int finger = 0) => Pointer(InputKind.PointerMove, position, finger);
    public static InputEvent PointerUp(Vector2 position, int finger = 0) => Pointer(InputKind.PointerUp, position, finger);
    public static InputEvent PointerCancel(Vector2 position, int finger = 0) => Pointer(InputKind.PointerCancel, position, finger);
    public static InputEvent Wheel(Vector2 notches) => Pointer(InputKind.Wheel, notches, 0);

    internal static InputEvent Pointer(InputKind kind, Vector2 position, int finger) => new() { Kind = kind, Position = position, Finger = finger };
}
