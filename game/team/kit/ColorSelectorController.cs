namespace FumbleStar;

/// <summary>The colourings of the emblem that the team wears. The panel comes in from the right when there are any.</summary>
public sealed class ColorSelectorController : InterfaceComponent
{
    private const float SlideTime = 0.5f; // seconds
    private const int Places = 7;

    private Drawn panel = null!;
    private float shownAt, hiddenAt;
    private Emblem? emblem;
    private EmblemVariant[] variants = [];
    private int chosen; // place among the variants

    /// <summary>Told the number of the variant that was pressed.</summary>
    public Listeners<int> OnColorToggled { get; } = new();

    public bool Showing { get; private set; }

    public static ColorSelectorController Create(Transform parent)
    {
        var drawn = Widgets.Drawn(parent, "kit-pieces/colours");
        return drawn.Object.AddComponent<ColorSelectorController>(selector =>
        {
            (selector.panel, selector.shownAt) = (drawn, drawn.Box.AnchoredPosition.X);
            selector.hiddenAt = selector.shownAt + 2 * drawn.Box.Size.X;
            drawn.Box.AnchoredPosition = drawn.Box.AnchoredPosition with { X = selector.hiddenAt };
            for (var i = 0; i < Places; i++)
            {
                var place = i;
                drawn.Button($"colour-{i + 1}").Clicked.Add(() => selector.ToggleSelected(place));
            }
            drawn.Object.SetActive(false);
        });
    }

    /// <summary>Whether this emblem comes in several colours. Another emblem begins with the first of them.</summary>
    public bool UpdateEmblem(Emblem emblem, int variant = 1)
    {
        if (this.emblem?.Id != emblem.Id)
        {
            this.emblem = emblem;
            variants = [.. ItemCollection.Instance.EmblemVariants.Where(variant => variant.EmblemId == emblem.Id).Take(Places)];
        }
        chosen = Math.Max(0, Array.FindIndex(variants, known => known.Variant == variant));
        for (var i = 0; i < Places; i++)
        {
            panel.Show($"colour-{i + 1}", i < variants.Length);
            if (i >= variants.Length) continue;
            var box = panel[$"colour-{i + 1}"];
            box.Picture("emblem").Sprite = emblem.GetPicture(variants[i].Variant);
            box.Text("name").Text = variants[i].Name.ToUpperInvariant();
        }
        Mark();
        return variants.Length > 1;
    }

    private void Mark()
    {
        for (var i = 0; i < variants.Length; i++)
        {
            var box = panel[$"colour-{i + 1}"];
            box.Picture("choice").Sprite = Widgets.Sprite(i == chosen ? "choice-chosen" : "choice-normal");
            box.Text("name").Color = i == chosen ? HouseColors.Letters : HouseColors.QuietLetters;
        }
    }

    private void ToggleSelected(int place)
    {
        chosen = place;
        Mark();
        OnColorToggled.Invoke(variants[place].Variant);
    }

    /// <summary>Steps on to the next colour; after the last comes the first.</summary>
    public int NextVariant()
    {
        chosen = (chosen + 1) % variants.Length;
        Mark();
        return variants[chosen].Variant;
    }

    public void Show(bool shown)
    {
        if (Showing == shown) return;
        Showing = shown;
        Object.SetActive(true);
        World.Tweens.MoveAnchored(RectTransform, RectTransform.AnchoredPosition with { X = shown ? shownAt : hiddenAt }, SlideTime)
            .Ease(shown ? Curve.OutBack : Curve.In).OnRealTime().Then(() => Object.SetActive(Showing));
    }
}
