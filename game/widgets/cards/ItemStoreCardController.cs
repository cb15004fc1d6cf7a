namespace FumbleStar;

/// <summary>The card at the end of a strip that leads to the store.</summary>
public sealed class ItemStoreCardController : ItemCardController, IDrawnCard
{
    public new static string Form => "store";

    protected override void ShowState() { } // this card is never chosen or locked
}
