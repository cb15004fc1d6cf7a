using System.Numerics;

namespace Engine;

public enum InputKind : byte
{
    /// <summary>The <see cref="InputEvent.Value"/> of a key, button or stick changed.</summary>
    Key,

    /// <summary>A key that is held down was repeated by the keyboard, as in a text field.</summary>
    KeyRepeat,

    /// <summary>A character was typed.</summary>
    Text,

    PointerDown,
    PointerMove,
    PointerUp,

    /// <summary>A press was interrupted, for example when the window lost the focus. It doesn't count as a click.</summary>
    PointerCancel,

    Wheel,
}

/// <summary>One event of a device, an input file or a test.</summary>
public readonly record struct InputEvent
{
    public InputKind Kind { get; private init; }

    /// <summary>Real time of the frame that handles the event.</summary>
    public double Time { get; internal init; }

    public Key Key { get; private init; }

    /// <summary>Number of the controller, from 0.</summary>
    public int Pad { get; private init; }

    /// <summary>How far the key is pressed: 0 or 1, and all between for sticks and triggers.</summary>
    public float Value { get; private init; }

    /// <summary>True if a shift key was held down at the event.</summary>
    public bool HasShift { get; internal init; }

    /// <summary>True if Ctrl or, as on macOS, the Command key was held down at the event, as for Ctrl+C.</summary>
    public bool IsShortcut { get; internal init; }

    /// <summary>A typed character, as its Unicode number.</summary>
    public int Character { get; private init; }

    /// <summary>0 for the mouse; fingers on a touch screen count from 1.</summary>
    public int Finger { get; private init; }

    /// <summary>Position of the pointer in pixels from the lower left corner of the screen; for the wheel, the notches it turned.</summary>
    public Vector2 Position { get; private init; }

    public static InputEvent Press(Key key, int pad = 0) => MoveAxis(key, 1, pad);
    public static InputEvent Release(Key key, int pad = 0) => MoveAxis(key, 0, pad);
    public static InputEvent MoveAxis(Key key, float value, int pad = 0) =>
        new() { Kind = InputKind.Key, Key = key, Value = value, Pad = pad };
    public static InputEvent Repeat(Key key) => new() { Kind = InputKind.KeyRepeat, Key = key, Value = 1 };
    public static InputEvent Type(int character) => new() { Kind = InputKind.Text, Character = character };
    public static InputEvent PointerDown(Vector2 position, int finger = 0) => Pointer(InputKind.PointerDown, position, finger);
    public static InputEvent PointerMove(Vector2 position, int finger = 0) => Pointer(InputKind.PointerMove, position, finger);
    public static InputEvent PointerUp(Vector2 position, int finger = 0) => Pointer(InputKind.PointerUp, position, finger);
    public static InputEvent PointerCancel(Vector2 position, int finger = 0) => Pointer(InputKind.PointerCancel, position, finger);
    public static InputEvent Wheel(Vector2 notches) => Pointer(InputKind.Wheel, notches, 0);

    internal static InputEvent Pointer(InputKind kind, Vector2 position, int finger) =>
        new() { Kind = kind, Position = position, Finger = finger };
}
