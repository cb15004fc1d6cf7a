namespace FumbleStar;

/// <summary>Tab of the store with packs for cash, and one that is free each day for watching an advert.</summary>
public sealed class PacksTab : StoreTab
{
    private const int Places = 4;

    private readonly List<IAP_PackCardController> packCards = [];

    protected override string Drawing => "store-packs";

    protected override void AddCards()
    {
        for (var i = 1; i < Places; i++) Page.Show($"pack-{i}", false);
        if (ItemCollection.Instance.Chests.ByShortCode("Rookie") is { } rookie)
            Add(0, rookie).OfferForFree(Page["free"].Object);
        var packs = from bundle in ItemCollection.Instance.Bundles
                    where bundle is { Availability: (int)Bundle.BundleAvailability.StoreRegular, Cost: > 0 }
                    where bundle.BundleItems is [{ Kind: Kind.Chest }]
                    let pack = ItemCollection.Instance.Chests.ByShortCode(bundle.BundleItems[0].ItemShortCode)
                    where pack is not null
                    orderby bundle.Cost
                    select (bundle, pack);
        foreach (var (number, (bundle, pack)) in packs.Take(Places - 1).Index()) Add(number + 1, pack).Sell(bundle);
    }

    private IAP_PackCardController Add(int number, Chest pack)
    {
        var card = IAP_PackCardController.AddTo(AddCard($"pack-{number}", "pack-0"), Page[$"pack-{number}"], pack);
        packCards.Add(card);
        return card;
    }

    protected override void Show(User user)
    {
        base.Show(user);
        foreach (var card in packCards) card.UpdateAvailability();
    }
}
