namespace FumbleStar;

/// <summary>Card that shows a prize. A won player is shown on a player card, anything else as a picture with its name or amount.</summary>
public sealed class RewardCardController : InterfaceComponent
{
    private const float Sharpness = 2.4f; // magnification of cards and pictures on the unpacking screen, relative to the team screen

    /// <summary>
    /// For each picture of a money pile, the highest amount that it stands for, and its scale. The smallest pile comes first.
    /// </summary>
    private static readonly (int Amount, float Scale)[] piles =
        [(10, 0.6f), (50, 0.6f), (250, 0.65f), (500, 0.7f), (1000, 0.75f), (int.MaxValue, 0.8f)];
    private const float LargestPile = 0.8f;
    private const float CountTime = 0.45f; // real seconds in which an amount of money counts up

    /// <summary>The part of the card that is animated.</summary>
    private RectTransform face = null!;

    /// <param name="isLast">True for the summary: amounts don't count up there, and players who can level up are marked.</param>
    public static RewardCardController Create(Transform parent, Prize prize, bool isLast)
    {
        var place = Widgets.Box(parent, "Prize");
        var face = Widgets.Box(place, "Card");
        var front = Widgets.Box(face, "Front");
        front.Object.AddComponent<CanvasGroup>();
        var drawn = prize.Item is Player player
            ? ShowPlayer(front, player, prize, isLast)
            : ShowItem(Widgets.DrawnPart(front, "reward/prize"), prize, isLast);
        foreach (var box in (ReadOnlySpan<RectTransform>)[place, face, front]) box.SetSize(drawn.Size);
        if (prize.IsEpicPlayer && !isLast)
            PackCardAnimation.Back(face, prize.Rarity).Sized(drawn.Size.X, drawn.Size.Y).Object.SetActive(false);
        face.Object.GetOrAddAnimator("reward-card");
        face.Object.GetComponent<CanvasGroup>()!.CatchesPointers = false;
        if (prize.Item is Player && prize.Quantity > 1) Count(front, prize);
        return place.Object.AddComponent<RewardCardController>(card => card.face = face);
    }

    private static RectTransform ShowPlayer(Transform place, Player player, Prize prize, bool isLast)
    {
        var card = Widgets.Card<PlayerItemCardController>(place);
        card.Magnified = Sharpness;
        card.Show(player, CurrentUser.Instance.ShownTeam);
        (card.New, card.CanGrow) = (prize.IsNew, isLast && prize.Progress.CanLevelUp);
        card.Button.IsSelectable = false;
        return card.RectTransform;
    }

    private static RectTransform ShowItem(DrawnPart card, Prize prize, bool isLast)
    {
        var (thing, name) = (card.Picture("thing"), card.Text("name"));
        thing.KeepAspect = true;
        card.Text("two-lines").Text = "";
        card.Show("new", prize.IsNew);
        card.Show("whole", prize.CompletesKit);
        if (prize.Pack is { } pack)
        {
            card["thing"].ShowPack(pack);
            Write(card, pack.Title);
        }
        else if (prize.Item is { } item)
        {
            thing.Sprite = MenuPictures.Of(item, thing.RectTransform.Size * Sharpness);
            Write(card, item.ShortName());
        }
        else
        {
            var pile = Array.FindIndex(piles, pile => prize.Quantity <= pile.Amount);
            (thing.Sprite, name.Color) = (PileOf(prize.Quantity, prize.IsCoins), Palette.Gold);
            name.World.Tweens.Value(name, isLast ? prize.Quantity : 0, prize.Quantity, CountTime, amount =>
                name.Text = $"+{((int)MathF.Round(amount)).ToAbbreviatedString(10_000)}").Ease(Curve.Out).OnRealTime();
            thing.Transform.LocalScale = new Vector3(piles[pile].Scale / LargestPile);
        }
        return card.Box;
    }

    /// <summary>Writes a title. A title of two words gets two lines, as it would be small in one.</summary>
    private static void Write(DrawnPart card, string title)
    {
        card.Text("name").Text = "";
        var words = title.ToUpperInvariant().InTwoLines();
        card.Text(words.Contains('\n') ? "two-lines" : "name").Text = words;
    }

    /// <summary>Returns the picture for an amount of cash or coins. Higher amounts have larger piles.</summary>
    public static Sprite? PileOf(int amount, bool coins)
    {
        var number = Array.FindIndex(piles, pile => amount <= pile.Amount) + 1;
        return Widgets.Sprite($"Store/{(coins ? "coins" : "cash")}-{number}");
    }

    public void Move(string trigger) => face.Object.GetOrAddAnimator("reward-card").SetTrigger(trigger);

    /// <summary>Writes the quantity, such as "X3", in the upper right corner of the card.</summary>
    private static void Count(RectTransform face, Prize prize)
    {
        var height = face.Size.Y / 2 - (prize.IsNew ? 80 : 20);
        var count = Widgets.Caption(face, $"X{prize.Quantity}", 60).Sized(160, 80).Pinned(Anchors.Center, face.Size.X / 2 - 10, height);
        (count.Horizontal, count.Color, count.TextStyle) = (HorizontalAlignment.Center, Palette.Gold, TextStyles.OnButton);
    }
}
