using Orvane.Monetization;

namespace FumbleStar;

/// <summary>Card for a pack in the store. Packs cost cash, but one a day is free for watching an advert.</summary>
public sealed class IAP_PackCardController : Component
{
    private IAPCardController card = null!;
    private Chest pack = null!;
    private SceneObject? badge; // marks the pack as free; null on the cards of packs that cost cash

    private static bool FreePackAvailable => CurrentUser.Instance.user?.userDailyGift is { FreePackAvailable: true };

    internal static IAP_PackCardController AddTo(IAPCardController card, DrawnPart drawn, Chest pack)
    {
        card.Name = pack.Title;
        (drawn.Picture("thing").Sprite, drawn.Picture("seal").Sprite) = (pack.GetPicture(), pack.GetPicture("Logo"));
        drawn.Picture("background").Sprite = pack.GetPicture("Background");
        return card.Object.AddComponent<IAP_PackCardController>(made => (made.card, made.pack) = (card, pack));
    }

    public void Sell(Bundle bundle) => card.ProductInfo = new ProductInfo(bundle) { Name = pack.Title, Pack = pack };

    internal void OfferForFree(SceneObject freeBadge)
    {
        badge = freeBadge;
        card.Terms = ("WATCH", "icon-clapper");
        // The user gets the pack for watching an advert. ChestController unpacks it when the server has sent its contents.
        card.OnPress = static () => AdManager.Instance.RequestRewardAd((int)AdType.DailyPack);
    }

    /// <summary>
    /// Disables the card while the free pack isn't available. Packs for cash can't be bought by users for whom they contain nothing new.
    /// </summary>
    public void UpdateAvailability()
    {
        if (badge is null)
        {
            card.SetUnavailable(CurrentUser.Instance.user?.Stats is { HasEverything: true } ? "GOT IT ALL" : null);
            return;
        }
        badge.SetActive(FreePackAvailable);
        var left = DealsTab.TimeLeft; // the next free pack comes with the next deals
        card.SetUnavailable(FreePackAvailable ? null : left == "" ? "UNAVAILABLE" : $"NEXT IN {left}", ticked: false);
    }

    protected override void OnFrame()
    {
        if (badge is not null && !FreePackAvailable && Clock.FrameCount % 60 == 0) UpdateAvailability();
    }
}
