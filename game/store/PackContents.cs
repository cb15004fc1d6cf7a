namespace FumbleStar;

/// <summary>What a pack promises, as screens say it.</summary>
public static class PackContents
{
    extension(Chest pack)
    {
        private IEnumerable<ChestItem> Items => ItemCollection.Instance.ChestItems.Where(item => item.ChestId == pack.Id);

        public string CardsInside => pack.ItemCountMin == pack.ItemCountMax ? $"X{pack.ItemCountMin}" : $"X{pack.ItemCountMin}-{pack.ItemCountMax}";

        public string CoinsInside => $"UP TO {pack.Items.Where(static item => item.ItemType == (int)Bundle.BundleItemType.Coins).Sum(static item => item.QuantityMax)}";

        /// <summary>Null where none is sure.</summary>
        public string? SurePlayer => pack.Items.FirstOrDefault(static item => item is { ItemType: (int)Bundle.BundleItemType.Player, Guaranteed: true }) is { } sure
            ? $"GUARANTEED {((Item.ItemRarity)sure.Rarity).ToString().ToUpperInvariant()} PLAYER!" : null;
    }
}
