namespace FumbleStar;

/// <summary>A player's progress to the next level, for which the user collects further cards of the same player.</summary>
/// <param name="Next">Cost and effect of the next level; null at the highest.</param>
public readonly record struct PlayerProgress(int Level, int Cards, ItemUpgradeData? Next)
{
    private const float MinBarFill = 0.2f; // smallest filled part of the progress bar (0 to 1), as an empty bar looks broken

    public bool CanLevelUp => Next is not null && Cards >= Next.Quantity;
    public float BarFill => Next is null ? 1 : Math.Clamp(Cards / (float)Next.Quantity, MinBarFill, 1);
    public string ProgressText => Next is null ? "MAX LEVEL!" : $"{Cards} / {Next.Quantity}";

    /// <summary>Points that the next level adds to each stat.</summary>
    public int Increase => Next is null ? 0 : (int)MathF.Ceiling(Next.Increase / (float)Math.Max(1, Next.Stats));

    /// <summary>True if the user lacks some of the cards for the player's further levels.</summary>
    public static bool NeedsCards(Player player)
    {
        var progress = Of(player);
        return ItemUpgradeData.CardsAbove(ItemCollection.Instance.ItemUpgradeData, player.Rarity, progress.Level) > progress.Cards;
    }

    public static PlayerProgress Of(Player player)
    {
        var own = Array.Find(CurrentUser.Instance.user?.Unlocked?.Players ?? [], card => card.ItemId == player.Id);
        var level = Math.Max(1, own?.Level ?? 1);
        var nextStep = Array.Find(ItemCollection.Instance.ItemUpgradeData,
            step => step.Level == level + 1 && step.Rarity == player.Rarity);
        // Players who came with a team have no cards at first, so own can be null.
        return new PlayerProgress(level, own?.Quantity ?? 0, nextStep);
    }
}
