using Orvane.Monetization;

namespace FumbleStar;

/// <summary>The tenth day's gift waits, the second television is lit, and the free pack is still there.</summary>
internal static class StoreSample
{
    private static readonly string[] cartoons = ["fish", "burger"];

    /// <summary>The scenes "cartoon-fish" and "cartoon-burger", in the cinema, and "posters" with their posters on a billboard and a page.</summary>
    public static void Register(World world)
    {
        foreach (var name in cartoons) world.Scenes.Register($"cartoon-{name}", _ =>
            {
                SceneSound.Build();
                new SceneObject("Cinema").AddComponent<Cinema>(cinema => cinema.Cartoon = name);
            });
        world.Scenes.Register("posters", static _ =>
        {
            SceneSound.Build();
            var canvas = Canvas.Create("Posters", 0);
            new SceneObject("Wall", canvas.Transform).AddComponent<Image>(static wall => wall.Color = HouseColors.Ink).Filling();
            new SceneObject("Board", canvas.Transform).AddComponent<BillBoardController>(static board => (board.Adverts, board.displayTime) = (BillboardAd.OfCartoons, 2)).Sized(800, 450).Pinned(Anchors.Left, 440, 160);
            var page = CrossPromoManager.Create(canvas.Transform, BillboardAd.OfCartoons);
            page.OnLinkCallback.Add(static cartoon => AdvertView.Play(null, static _ => { }, cartoon));
            page.RequestCrossPromoAd();
        });
    }

    public static void Add(User user)
    {
        const int untilFour = 5 * 3600 + 7 * 60 + 30;
        user.userDailyGift = new UserDailyGift { DailyGiftLevel = 9, FreePackAvailable = true };
        // The home view stays as it was drawn: the calendar doesn't open by itself.
        LocalStore.Preferences.SetFloat(DailyGiftReminder.LastShown, (float)World.Current.Clock.RealTime);
        user.userFreeGifts = new UserFreeGifts { FreeGiftLevel = 1, RemainingTime = untilFour };
    }

    public static void ShowSuit() => PurchaseManager.Open(ItemCollection.Instance.Bundles.First(BundleContents.IsSuit));

    public static void ShowDearPack()
    {
        var pack = Array.Find(ItemCollection.Instance.Chests, static pack => pack.ShortCode == "Elite")!;
        BuyConfirmPopup.Ask(new Sale(Bundle.BundleItemType.Chest, "", pack.Title, 14_000, (int)Bundle.BundleCurrency.Cash) { Pack = pack }, static () => { });
    }

    /// <summary>An office tells it, and serves its picture.</summary>
    public static void ShowOffer()
    {
        const string name = "sale-lost";
        var offer = new BundleOffer { Id = 1, Desc = name, ExpiresAt = $"{DateTime.UtcNow.AddHours(51):s}" };
        ItemCollection.Instance.BundleOfferProducts = [new BundleOfferProduct { BundleOfferId = 1, BundleShortCode = name, ButtonRect = "0,-260,420,120", PromoText = "Finders wearers" }];
        var picture = Png.Read(name, File.ReadAllBytes(Path.Combine(Resources.BuiltFolder, $"offer-{name}", "picture.png")))!;
        MenuPopupManager.instance!.Open<BundleOfferView>(view => (view.Offer, view.Picture) = (offer, Sprite.From(picture)));
    }

    private sealed class Cinema : Component
    {
        public string Cartoon = "";

        protected override void OnStart() => AdvertView.Play(null, static _ => { }, Cartoon);
    }
}
