namespace FumbleStar;

/// <summary>Shows items, packs and money in a box of a screen.</summary>
internal static class GiftPicture
{
    extension(DrawnPart place)
    {
        /// <summary>Shows cash or coins as a pile. A single coin has a picture of its own.</summary>
        public void ShowMoney(int amount, bool coins) =>
            place.ShowPictures(coins && amount == 1 ? Widgets.Sprite("icon-coin") : RewardCardController.PileOf(amount, coins));

        public void ShowPack(Chest pack) => place.ShowPictures(pack.GetPicture(), pack.GetPicture("Logo"));

        /// <summary>Shows a pack or money, and writes its name or amount.</summary>
        /// <returns>False if the gift is neither a pack nor money.</returns>
        public bool ShowGift(Label words, int cash, int coins, int packId)
        {
            if (ItemCollection.Instance.Chests.ById(packId) is { } pack)
            {
                place.ShowPack(pack);
                words.Text = pack.Title;
            }
            else if (cash + coins > 0)
            {
                place.ShowMoney(cash > 0 ? cash : coins, coins: cash == 0);
                words.Text = $"{(cash > 0 ? cash : coins)}";
            }
            else return false;
            return true;
        }

        public void ShowItem(Item item) => place.ShowPictures(PictureOf(item, place.Box.Size));

        private void ShowPictures(params ReadOnlySpan<Sprite?> layers)
        {
            place.Clear();
            place.Object.GetComponent<Image>()?.Enabled = false; // hides the sample picture from the screen's layout
            foreach (var layer in layers)
            {
                var picture = new SceneObject("Picture", place.Box).AddComponent<Image>().FillingParent();
                (picture.Sprite, picture.KeepAspect, picture.CatchesPointers, picture.Enabled) = (layer, true, false, layer is not null);
            }
        }
    }

    public static Sprite? PictureOf(Item item, Vector2 size) =>
        item is Player player ? MenuPictures.Portrait(player, CurrentUser.Instance.ShownTeam, size) : MenuPictures.Of(item, size);
}
