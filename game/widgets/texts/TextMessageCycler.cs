namespace Orvane.UI;

/// <summary>Shows the lines of a text one after another, and begins again after the last one.</summary>
public sealed class TextMessageCycler : Component
{
    public Label textObject = null!;
    public float messageTime = 5;          // seconds for each
    public bool running = true, shuffle;
    public string[] messageLines = [];
    public int currentLine = -1;

    private float elapsed;

    protected override void OnEnable() => AssignLine();

    protected override void OnFrame()
    {
        if (!running || (elapsed += Clock.Delta) < messageTime) return;
        elapsed = 0;
        AssignLine();
    }

    public void AssignLine() => textObject.Text = GetNextLine();

    public string GetNextLine()
    {
        if (messageLines.Length == 0) return "";
        currentLine = shuffle ? World.ShowChance.Range(0, messageLines.Length) : (currentLine + 1) % messageLines.Length;
        return messageLines[currentLine];
    }
}
