using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>The system's clipboard, for text fields.</summary>
public sealed class WindowClipboard : IClipboard
{
    public string Text
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
