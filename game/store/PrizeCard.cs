namespace FumbleStar;

/// <summary>The card on which a thing out of a pack is shown: a player's own, or one with a picture for all the rest.</summary>
public sealed class PrizeCard : InterfaceComponent
{
    private const float Sharpness = 2.4f; // so much larger is a card on the stage than in a team's drawer

    /// <summary>Up to these amounts a pile has the picture of this number, and is as small as this.</summary>
    private static readonly (int Amount, float Scale)[] piles = [(10, 0.6f), (50, 0.6f), (250, 0.65f), (500, 0.7f), (1000, 0.75f), (int.MaxValue, 0.8f)];
    private const float LargestPile = 0.8f;

    /// <summary>What lies on the card, and moves.</summary>
    private RectTransform face = null!;

    public static PrizeCard Create(Transform parent, Prize prize)
    {
        var place = Widgets.Box(parent, "Prize");
        var face = Widgets.Box(place, "Card");
        var drawn = prize.Item is Player player ? ShowPlayer(face, player) : ShowThing(Widgets.Drawn(face, "reward/prize"), prize);
        foreach (var box in (ReadOnlySpan<RectTransform>)[place, face]) box.SetSize(drawn.Size);
        face.Object.MovesLike("reward-card");
        face.Object.GetComponent<CanvasGroup>()!.CatchesPointers = false;
        return place.Object.AddComponent<PrizeCard>(card => card.face = face);
    }

    private static RectTransform ShowPlayer(Transform place, Player player)
    {
        var card = MenuCard.Create(place, CardKind.Player);
        var team = CurrentUser.Instance.GetUserTeam(CurrentUser.Instance.user?.ActiveTeam ?? 0)?.userTeam ?? ItemCollection.Instance.OfflineTeams[0].ToPlay();
        card.Show(player, team);
        new Drawn(card.RectTransform).Put("face", size => MenuPictures.Portrait(player, team, size * Sharpness));
        card.Button.TakesSelection = false;
        return card.RectTransform;
    }

    private static RectTransform ShowThing(Drawn card, Prize prize)
    {
        var (thing, name) = (card.Picture("thing"), card.Text("name"));
        thing.KeepAspect = true;
        if (prize.Pack is { } pack) (thing.Sprite, name.Text) = (pack.GetPicture(), pack.Title);
        else if (prize.Item is { } item) (thing.Sprite, name.Text) = (MenuPictures.Of(item, thing.RectTransform.Size * Sharpness), (item is Emblem ? item.FirstName : item.SecondName).ToUpperInvariant());
        else
        {
            var pile = Array.FindIndex(piles, pile => prize.Quantity <= pile.Amount);
            (thing.Sprite, name.Text, name.Color) = (PileOf(prize.Quantity, prize.IsCoins), $"+{prize.Quantity.ToAbbreviatedString(10_000)}", HouseColors.Gold);
            thing.Transform.LocalScale = new Vector3(piles[pile].Scale / LargestPile);
        }
        return card.Box;
    }

    /// <summary>Cash or coins: the more, the higher.</summary>
    public static Sprite? PileOf(int amount, bool coins) => Widgets.Sprite($"Store/{(coins ? "coins" : "cash")}-{Array.FindIndex(piles, pile => amount <= pile.Amount) + 1}");

    public void Move(string trigger) => face.Object.MovesLike("reward-card").SetTrigger(trigger);

    /// <summary>Something that says more, in a corner of the card.</summary>
    /// <param name="x">Of its middle, counted from the middle of the card.</param>
    public void Add(RectTransform mark, float x, float y)
    {
        mark.SetParent(face);
        mark.AnchorMin = mark.AnchorMax = mark.Pivot = Anchors.Center;
        mark.AnchoredPosition = new Vector2(x, y);
    }

    public RectTransform Face => face;
}
