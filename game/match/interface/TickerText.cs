namespace FumbleStar;

/// <summary>A text that runs through its window from right to left, over and over.</summary>
public sealed class TickerText : Component
{
    public float tickDistance = 30; // how far it comes in one tick
    public float tickTime = 0.1f;   // real seconds of one

    public Label textObject = null!;

    private float windowWidth;
    private float roundWidth; // after so much way it looks as at the beginning

    /// <summary>A window of this size that shows nothing yet.</summary>
    public static TickerText Create(Transform parent, float width, float height)
    {
        var window = Widgets.Box(parent, "Ticker");
        window.SetSize(new Vector2(width, height));
        window.Object.AddComponent<RectMask>();
        var letters = Widgets.Caption(window, "", 18).Pinned(Anchors.Left);
        letters.Color = HouseColors.Gold;
        return window.Object.AddComponent<TickerText>(ticker => (ticker.textObject, ticker.windowWidth) = (letters, width));
    }

    /// <summary>Shows another text, beginning in the middle of the window.</summary>
    public void SetText(string text)
    {
        textObject.Text = text;
        roundWidth = textObject.MeasuredSize.X;
        if (roundWidth <= 0) return;
        // So often that it fills the window wherever it begins.
        textObject.Text = string.Concat(Enumerable.Repeat(text, 2 + (int)(windowWidth / roundWidth)));
        Place(0);
    }

    private void Place(float x) => textObject.RectTransform.AnchoredPosition = new Vector2(x, 0);

    protected override void OnFrame()
    {
        if (roundWidth <= 0 || tickTime <= 0) return;
        var x = textObject.RectTransform.AnchoredPosition.X - tickDistance * Clock.RealDelta / tickTime;
        Place(x % roundWidth);
    }
}
