namespace FumbleStar;

/// <summary>A text that runs through its window, once or repeatedly.</summary>
public sealed class TickerText : Component
{
    public enum TickDirection { Left = 1, Right = 2 }

    public float tickDistance = 30; // canvas units that the text moves in tickTime
    public float tickTime = 0.1f;   // real seconds in which the text moves by tickDistance
    public TickDirection direction = TickDirection.Left;
    public bool loop = true, resetOnEnd = true;

    // Colours of the text and of the background. Each round uses the next colour. Empty for no change.
    public Color[] textColors = [], bgColors = [];

    public Label textObject = null!;
    public Image? backgroundImage;

    /// <summary>Invoked after each round.</summary>
    public readonly Listeners OnTextCycleFinished = new();

    private float windowWidth;
    private float roundWidth; // width of the text without its repetitions
    private float distance;
    private int rounds;

    public bool ticking { get; private set; }

    /// <summary>Creates a ticker without a text.</summary>
    public static TickerText Create(Transform parent, float width, float height)
    {
        var window = Widgets.Box(parent, "Ticker");
        window.SetSize(new Vector2(width, height));
        window.Object.AddComponent<RectMask>();
        var letters = Widgets.Caption(window, "", 18).Pinned(Anchors.Left);
        letters.Color = Palette.Gold;
        return window.Object.AddComponent<TickerText>(ticker => (ticker.textObject, ticker.windowWidth) = (letters, width));
    }

    /// <summary>Shows another text from its beginning.</summary>
    public void SetText(string text)
    {
        textObject.Text = text;
        roundWidth = textObject.MeasuredSize.X;
        // Repeats the text, so that it fills the window at any scroll position.
        if (roundWidth > 0) textObject.Text = string.Concat(Enumerable.Repeat(text, 2 + (int)(windowWidth / roundWidth)));
        ResetPosition();
        StartTicking();
    }

    public void StartTicking() => ticking = roundWidth > 0;

    public void StopTicking()
    {
        ticking = false;
        if (resetOnEnd) ResetPosition();
    }

    public void ResetPosition()
    {
        (distance, rounds) = (0, 0);
        Place();
    }

    private void Place()
    {
        textObject.RectTransform.AnchoredPosition = new Vector2(direction == TickDirection.Left ? -distance : distance - roundWidth, 0);
        if (textColors.Length > 0) textObject.Color = textColors[rounds % textColors.Length];
        if (bgColors.Length > 0) backgroundImage?.Color = bgColors[rounds % bgColors.Length];
    }

    protected override void OnFrame()
    {
        if (!ticking || tickTime <= 0) return;
        distance += tickDistance * Clock.RealDelta / tickTime;
        if (distance >= roundWidth) FinishCycle();
        Place();
    }

    private void FinishCycle()
    {
        distance %= roundWidth;
        rounds++;
        if (!loop) StopTicking();
        OnTextCycleFinished.Invoke();
    }
}
