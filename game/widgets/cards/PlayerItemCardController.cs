namespace FumbleStar;

/// <summary>Card of a player in a team's jersey. The card is bronze, silver or gold, depending on the player's rarity.</summary>
public sealed class PlayerItemCardController : ItemCardController, IDrawnCard
{
    public new static string Form => "player";

    public UIPlayerFaceController Face => UIPlayerFaceController.GetOrAddTo(Card.Picture("face"));

    /// <summary>True for very large cards, on which the portrait reaches beyond the frame.</summary>
    public bool HasOversizedPortrait { get; set; }

    /// <summary>Marks a player whose next level is available.</summary>
    public bool CanGrow { set => Mark("upgrade", value); }

    public override void Show(Item item, int variant = 1) => Show((Player)item, CurrentUser.Instance.ShownTeam);

    public void Show(Player player, Team wears)
    {
        Back = BackOf(player);
        Card.Picture("front").Sprite = Widgets.Sprite($"{Back}-front");
        Card.Text("rating").Text = $"{player.GetAverageStats():00}";
        Name = player.SecondName;
        PlaceFace(Card.Picture("face"), isElite: player.IsElite());
        (Face.player, Face.kitTeam, Face.magnified) = (player, wears, Magnified);
        Face.DrawFace();
        ShowState();
    }

    /// <summary>Returns the sprite name of the card's background, which depends on the player's rarity.</summary>
    internal static string BackOf(Player player) =>
        $"card-player-{player.Rarity switch { (int)Item.ItemRarity.Epic => "gold", (int)Item.ItemRarity.Rare => "silver", _ => "bronze" }}";

    /// <summary>Places the portrait. On the cards of elite players, and on very large cards, hair may reach beyond the frame.</summary>
    private void PlaceFace(Image face, bool isElite)
    {
        Face.headroom = HasOversizedPortrait || isElite ? 70 : 0;
        // The plate with the name covers the lower edge of the portrait, where broad shoulders are cut off.
        if (HasOversizedPortrait) face.Sized(420, 255 + Face.headroom).Placed(-75, 13 - Face.headroom);
        else if (isElite) face.Sized(222, 250 + Face.headroom).Placed(17, 18 - Face.headroom);
        else face.Sized(192, 220).Placed(32, 48);
    }

    /// <summary>Counts the rating up in green after the player has improved.</summary>
    public void CountRating(int from, int to)
    {
        var rating = Card.Text("rating");
        rating.Color = Color.Html("#1f9150");
        var duration = Math.Clamp((to - from) * 2, 0.5f, 2);
        World.Tweens.Value(rating, from, to, duration, number => rating.Text = $"{MathF.Round(number):00}").OnRealTime()
            .Then(() => rating.Color = Palette.Ink);
    }

    /// <summary>Shows the card's state. A chosen player stands in front of a blue plate, and a locked player is grey.</summary>
    protected override void ShowState()
    {
        base.ShowState();
        Card.Show("plate", Chosen && !IsLocked);
        Card.Picture("back").Material = Card.Picture("front").Material = IsLocked ? Material.Grey : null;
        Face.drawGrayscale = IsLocked;
    }

    protected override string? Condition => null;
    protected override bool IsGolden => false;
}
