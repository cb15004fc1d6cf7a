namespace Orvane.UI;

/// <summary>
/// Shows the lines of a text one after another, and begins again after the last one: <c>cycler.messagesFile = "words/MaintenanceNews"</c>.
/// </summary>
public sealed class TextMessageCycler : Component
{
    public Label textObject = null!;
    public float messageTime = 5;   // seconds for which each line is shown
    public string messagesFile = ""; // path below content; "/n" in the file breaks a line. Empty if code sets messageLines
    public bool running, runOnEnable = true, stopOnDisable, shuffle, toUpper;
    public string prependText = "", appendText = "";
    public List<string> messageLines = [];
    public int currentLine = -1;

    private float elapsed;

    protected override void OnEnable()
    {
        if (messagesFile != "") AssignLines();
        if (runOnEnable) StartRunning();
    }

    protected override void OnDisable()
    {
        if (stopOnDisable) StopRunning();
    }

    public void AssignLines() => messageLines = TextAssetToList(messagesFile);

    public static List<string> TextAssetToList(string file)
    {
        var lines = (Resources.Text(file) ?? "").Split('\n');
        return [.. lines.Select(static line => line.Replace("/n", "\n"))];
    }

    public void StartRunning()
    {
        AssignLine();
        running = true;
    }

    public void StopRunning() => running = false;

    protected override void OnFrame()
    {
        if (!running || (elapsed += Clock.Delta) < messageTime) return;
        elapsed = 0;
        AssignLine();
    }

    public void AssignLine() => textObject.Text = GetNextLine();

    public string GetNextLine()
    {
        if (messageLines.Count == 0) return "";
        currentLine = shuffle ? World.CosmeticRandom.Range(0, messageLines.Count) : (currentLine + 1) % messageLines.Count;
        var line = prependText + messageLines[currentLine] + appendText;
        return toUpper ? line.ToUpperInvariant() : line;
    }
}
