namespace Orvane.Monetization;

/// <summary>
/// Shows a poster when <c>RequestCrossPromoAd()</c> is called. By default, hides it after six seconds, and shows each poster at most twice.
/// </summary>
public sealed class CrossPromoManager : InterfaceComponent
{
    public BillboardAd[] Adverts = [];
    public float CrossPromoAdDuration = 6;  // seconds; 0 shows the poster until it is dismissed
    public int MaximumCrossPromoCount = 2;  // how many times each poster may be shown

    /// <summary>Raised with the poster's link when the user presses the button "more".</summary>
    public readonly Listeners<string> OnLinkCallback = new();

    private readonly Dictionary<int, int> timesShown = [];
    private PosterImage sheet = null!;
    private Button linkButton = null!, dismissButton = null!;
    private BillboardAd? currentAd;
    private int currentAdIndex;
    private float timer;

    /// <summary>Share of the current poster's display time that has passed, from 0 to 1.</summary>
    public float CurrentAdProgress { get; private set; }

    public static CrossPromoManager Create(Transform parent, BillboardAd[] adverts)
    {
        var drawn = Widgets.DrawnPart(parent, "cross-promo");
        return drawn.Object.AddComponent<CrossPromoManager>(manager =>
        {
            (manager.Adverts, manager.sheet) = (adverts, new PosterImage(drawn.Picture("poster")));
            (manager.linkButton, manager.dismissButton) = (drawn.Button("more"), drawn.Button("close"));
            manager.linkButton.Clicked.Add(() => manager.OnLinkCallback.Invoke(manager.currentAd?.Link ?? ""));
            manager.dismissButton.Clicked.Add(manager.DismissAd);
            manager.Show(false);
        });
    }

    public void RequestCrossPromoAd()
    {
        for (var i = 0; i < Adverts.Length; i++)
        {
            var index = (currentAdIndex + i) % Adverts.Length;
            if (timesShown.GetValueOrDefault(index) >= MaximumCrossPromoCount) continue;
            timesShown[index] = timesShown.GetValueOrDefault(index) + 1;
            (currentAd, currentAdIndex, timer) = (Adverts[index], index, 0);
            sheet.Show(currentAd);
            Show(true);
            return;
        }
    }

    public void DismissAd()
    {
        if (currentAd is null) return;
        currentAd = null;
        currentAdIndex = (currentAdIndex + 1) % Adverts.Length;
        Show(false);
    }

    private void Show(bool shown)
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[sheet.Image.Object, linkButton.Object, dismissButton.Object])
            part.SetActive(shown);
    }

    protected override void OnFrame()
    {
        if (currentAd is null) return;
        sheet.Advance(Clock.Delta);
        if (CrossPromoAdDuration <= 0) return;
        timer += Clock.Delta;
        CurrentAdProgress = MathF.Min(1, timer / CrossPromoAdDuration);
        if (CurrentAdProgress >= 1) DismissAd();
    }
}
