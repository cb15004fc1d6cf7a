namespace FumbleStar;

/// <summary>
/// A ticker: its texts run past one after another, and then start again. The example begins with two texts.
/// <see cref="SpawnOneShot"/> then adds a random one of the <see cref="timedStrings"/>, which runs past only once:
/// <code>
/// news = Page["ticker"].StartTicker("TOASTERS TAKE POGO", "SNACKS RUNNING LOW");
/// news.timedStrings = ["COACH ASKS FOR A BIGGER CHAIR"];
/// news.SpawnOneShot();
/// </code>
/// </summary>
public sealed class ScrollingTextController : InterfaceComponent
{
    public float speed = -110;          // canvas units per second; negative to the left, as for news
    public float spacing = 64;          // canvas units between two texts
    public bool beginsFull = true;      // true to start with texts all over the strip, false to start with an empty strip
    public string[] timedStrings = [];  // texts from which SpawnOneShot picks one

    /// <summary>Hidden label whose style and height all texts have.</summary>
    public Label textPrefab = null!;

    private sealed class ScrollingText
    {
        public required Label Text;
        public required float Length;
        public bool Once;
        public float Distance; // distance between the edge where the text enters and the text's rear end
    }

    private readonly List<string> scrollingStrings = [];
    private readonly List<ScrollingText> texts = []; // the leading text first
    private ScrollingText? lastRepeated;
    private readonly Queue<string> queuedTexts = []; // texts that will run once, behind the last repeated text

    /// <summary>Sets the repeated texts. Duplicates are dropped.</summary>
    public void SetScrollingStrings(IEnumerable<string> strings)
    {
        scrollingStrings.Clear();
        scrollingStrings.AddRange(strings.Distinct());
    }

    /// <summary>Starts again with the first text.</summary>
    public void StartScroll()
    {
        EndScroll();
        var end = beginsFull ? RectTransform.Size.X : 0;
        foreach (var text in scrollingStrings)
        {
            lastRepeated = Add(text);
            end = lastRepeated.Distance = end - lastRepeated.Length - spacing;
        }
        Place();
    }

    public void EndScroll()
    {
        foreach (var item in texts) item.Text.Object.Destroy();
        texts.Clear();
        lastRepeated = null;
        queuedTexts.Clear();
    }

    /// <summary>Runs a random one of the <see cref="timedStrings"/> once, behind the repeated texts.</summary>
    public void SpawnOneShot()
    {
        if (timedStrings.Length > 0) queuedTexts.Enqueue(World.CosmeticRandom.Pick(timedStrings));
    }

    private ScrollingText Add(string text)
    {
        var label = textPrefab.CloneWithText(Transform, text);
        (label.Horizontal, label.SmallestSize) = (HorizontalAlignment.Left, 0);
        label.RectTransform.Pivot = label.RectTransform.Pivot with { X = 0 };
        var item = new ScrollingText { Text = label, Length = label.MeasuredSize.X };
        texts.Add(item);
        return item;
    }

    protected override void OnFrame()
    {
        foreach (var item in texts) item.Distance += MathF.Abs(speed) * Clock.RealDelta;
        while (texts.Count > 0 && texts[0].Distance > RectTransform.Size.X + spacing) Recycle(texts[0]);
        if (texts.Count == 0 || texts[^1] == lastRepeated)
            while (queuedTexts.TryDequeue(out var text))
            {
                var item = Add(text);
                item.Once = true;
                PutBehindOthers(item);
            }
        Place();
    }

    private void Recycle(ScrollingText item)
    {
        texts.RemoveAt(0);
        if (item.Once)
        {
            item.Text.Object.Destroy();
            return;
        }
        texts.Add(item);
        PutBehindOthers(item);
    }

    /// <summary>
    /// Puts a text behind all others, but always outside of the visible part of the ticker, so that it never appears in the middle.
    /// </summary>
    private void PutBehindOthers(ScrollingText item)
    {
        var end = texts.Count > 1 ? MathF.Min(0, texts[^2].Distance - spacing) : 0;
        item.Distance = end - item.Length;
    }

    private void Place()
    {
        var strip = RectTransform.Rect;
        foreach (var item in texts)
        {
            var place = item.Text.RectTransform;
            var x = speed > 0 ? strip.X + item.Distance : strip.Right - item.Distance - item.Length;
            place.LocalPosition = place.LocalPosition with { X = x };
        }
    }
}
