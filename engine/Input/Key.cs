namespace Engine;

/// <summary>
/// Keys of the keyboard, buttons and stick directions of controllers. Letters are named as on an American keyboard, whatever the user's
/// keyboard has at that position. Settings and input files use these names.
/// </summary>
public enum Key
{
    None,

    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Left, Right, Up, Down,
    Space, Enter, Escape, Tab, Backspace, Insert, Delete, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftSystem, RightSystem,
    CapsLock, PrintScreen, Pause, Menu,
    Minus, Equal, LeftBracket, RightBracket, Backslash, Semicolon, Apostrophe, Comma, Period, Slash, Grave,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Numpad0, Numpad1, Numpad2, Numpad3, Numpad4, Numpad5, Numpad6, Numpad7, Numpad8, Numpad9,
    NumpadDecimal, NumpadDivide, NumpadMultiply, NumpadSubtract, NumpadAdd, NumpadEnter,

    // The four face buttons are named after their position, because their labels differ between manufacturers.
    PadSouth, PadEast, PadWest, PadNorth,
    PadLeft, PadRight, PadUp, PadDown,
    PadLeftShoulder, PadRightShoulder, PadLeftTrigger, PadRightTrigger,
    PadSelect, PadStart, PadHome, PadLeftStick, PadRightStick,
    PadLeftStickLeft, PadLeftStickRight, PadLeftStickUp, PadLeftStickDown,
    PadRightStickLeft, PadRightStickRight, PadRightStickUp, PadRightStickDown,
}

public static class Keys
{
    public static readonly int Count = (int)Key.PadRightStickDown + 1;

    public static bool IsControllerKey(Key key) => key >= Key.PadSouth;

    /// <summary>Reads the name of a key. "7" is short for "Digit7".</summary>
    public static bool TryParse(ReadOnlySpan<char> name, out Key key)
    {
        key = Key.None;
        if (name is [>= '0' and <= '9']) key = Key.Digit0 + (name[0] - '0');
        else if (name.Length > 0 && char.IsLetter(name[0])) Enum.TryParse(name, ignoreCase: true, out key);
        return key != Key.None;
    }
}
