namespace Engine;

/// <summary>The text that was copied last.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>Serves where there is no system's clipboard, as in tests.</summary>
public sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
