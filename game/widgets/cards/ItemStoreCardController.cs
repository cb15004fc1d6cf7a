namespace FumbleStar;

/// <summary>Where a strip ends, more is sold.</summary>
public sealed class ItemStoreCardController : ItemCardController, IDrawnCard
{
    public new static string Form => "store";

    protected override void ShowState() { } // There is always the same to see.
}
