namespace FumbleStar;

/// <summary>Somebody's card, in the metal of his rarity. He wears his team's shirt, and has looks on his face.</summary>
public sealed class PlayerItemCardController : ItemCardController, IDrawnCard
{
    private const float GladFor = 0.75f; // seconds

    private static readonly Color greyed = Color.Html("#6f7686");

    private Player? player;
    private Team? wears;
    private Routine? feeling;
    private float headroom; // above the face, for hair that no frame cuts off

    public new static string Form => "player";

    /// <summary>On a great card he has no room in the frame.</summary>
    public bool BreaksOut { get; set; }

    /// <summary>His next level can be had.</summary>
    public bool CanGrow { set => Mark("upgrade", value); }

    public override void Show(Item item, int variant = 1) => Show((Player)item, CurrentUser.Instance.ShownTeam);

    public void Show(Player player, Team wears)
    {
        (this.player, this.wears) = (player, wears);
        var metal = player.Rarity switch { (int)Item.ItemRarity.Epic => "gold", (int)Item.ItemRarity.Rare => "silver", _ => "bronze" };
        Back = $"card-player-{metal}";
        Card.Picture("front").Sprite = Widgets.Sprite($"{Back}-front");
        Card.Text("rating").Text = $"{player.GetAverageStats():00}";
        Name = player.SecondName;
        // The great ones reach beyond their frames.
        var face = Card.Picture("face");
        headroom = BreaksOut || metal == "gold" ? 70 : 0;
        if (BreaksOut) face.Sized(420, 255 + headroom).Placed(-75, 13 - headroom); // His hair may, but broad shoulders end behind the plate with his name.
        else if (metal == "gold") face.Sized(222, 250 + headroom).Placed(17, 18 - headroom);
        else face.Sized(192, 220).Placed(32, 48);
        face.Enabled = false;
        Feel(Expression.Happy);
        ShowState();
    }

    /// <summary>Changes the look on his face.</summary>
    public void Feel(Expression mood)
    {
        feeling?.Stop();
        if (this.player is not { } player || wears is not { } team) return;
        var shown = Card.Picture("face").Enabled;
        Put("face", size => MenuPictures.Portrait(player, team, size, mood, headroom * Magnified));
        Card.Picture("face").Enabled |= shown; // nobody loses his head meanwhile
    }

    /// <summary>He has seen something, and comes round after a moment.</summary>
    public void FeelShortly(Expression mood)
    {
        Feel(mood);
        RestartRoutine(ref feeling, ComeRound());

        IEnumerator<Wait> ComeRound()
        {
            yield return Wait.RealSeconds(GladFor);
            feeling = null;
            Feel(Expression.Happy);
        }
    }

    /// <summary>He has got better: his rating counts up in green.</summary>
    public void CountRating(int from, int to)
    {
        var rating = Card.Text("rating");
        rating.Color = Color.Html("#1f9150");
        World.Tweens.Value(rating, from, to, Math.Clamp((to - from) * 2, 0.5f, 2), number => rating.Text = $"{MathF.Round(number):00}").OnRealTime()
            .Then(() => rating.Color = HouseColors.Ink);
    }

    /// <summary>Who is chosen stands before a blue plate.</summary>
    protected override void ShowState()
    {
        base.ShowState();
        Card.Show("plate", Chosen && !IsLocked);
        var grey = IsLocked ? Material.Grey : null;
        foreach (var part in (ReadOnlySpan<string>)["back", "face", "front"]) Card.Picture(part).Material = grey;
        // Whom one doesn't have yet is a shadow.
        Card.Picture("face").Color = IsLocked ? greyed : Color.White;
    }

    protected override string? Condition => null;
    protected override bool IsGolden => false;
}
