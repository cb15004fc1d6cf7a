namespace FumbleStar;

/// <summary>A kind of card. <see cref="Form"/> names the box in content/screens/card.txt that describes its layout.</summary>
public interface IDrawnCard
{
    static abstract string Form { get; }
}

public static partial class Widgets
{
    /// <summary>A card that works as a button.</summary>
    /// <param name="animation">State machine of the card: "card" or "hanging-card".</param>
    public static TCard Card<TCard>(Transform parent, string animation = "card") where TCard : ItemCardController, IDrawnCard, new()
    {
        var drawn = DrawnPart(parent, $"card/{TCard.Form}");
        drawn.Object.GetOrAddAnimator(animation).SetTrigger("Show");
        return drawn.Object.AddComponent<TCard>(card => card.Build(drawn));
    }

    /// <summary>A card that can't be pressed, as large as its place allows.</summary>
    public static TCard AddCard<TCard>(RectTransform place) where TCard : ItemCardController, IDrawnCard, new()
    {
        var card = Card<TCard>(place);
        var size = card.RectTransform.Size;
        card.Transform.LocalScale = new Vector3(MathF.Min(place.Size.X / size.X, place.Size.Y / size.Y));
        card.Pinned(Anchors.Center).Button.Enabled = false;
        return card;
    }

    /// <summary>Shows an item on a card of the matching kind.</summary>
    public static ItemCardController AddCard(RectTransform place, Item item)
    {
        ItemCardController card = item switch
        {
            Player => AddCard<PlayerItemCardController>(place),
            Team => AddCard<TeamSelectCardController>(place),
            Level => AddCard<LevelItemCardController>(place),
            Special => AddCard<SpecialItemCardController>(place),
            _ => AddCard<ItemCardController>(place),
        };
        card.Object.GetOrAddComponent<CanvasGroup>().CatchesPointers = false;
        card.Show(item);
        return card;
    }
}
