namespace FumbleStar;

/// <summary>Card of a special that a team can use in a match. Its colour tells defensive, offensive and remote specials apart.</summary>
public sealed class SpecialItemCardController : ItemCardController, IDrawnCard
{
    private Special.SpecialStyle specialStyle;
    private int level; // level of the user's special; 0 hides the level on the card

    public new static string Form => "special";

    public override void Show(Item item, int variant = 1)
    {
        var special = (Special)item;
        (specialStyle, Name, level, Count) = (special.Style, $"{special.Style}", 0, 0);
        SetPicture("face", _ => special.GetEmblem());
        ShowState();
    }

    public void Show(UserSpecial userSpecial)
    {
        if (userSpecial.special is null) userSpecial.AssignSpecial();
        if (userSpecial.special is not { } special) return;
        Show(special);
        level = Math.Max(1, userSpecial.Level);
        Card.Text("level").Text = $"LVL{level}";
        Count = userSpecial.Quantity;
        ShowState();
    }

    protected override void ShowState()
    {
        base.ShowState();
        Card.Picture("back").Color = IsLocked ? Color.Html("#6a7696") : specialStyle switch
        {
            Special.SpecialStyle.DEFENSIVE => Color.Html("#7fc4ff"),
            Special.SpecialStyle.REMOTE => Color.Html("#9fe08a"),
            _ => Color.Html("#ff9c6a"),
        };
        Mark("level", !IsLocked && level > 0);
    }

    protected override string? Condition => null;
    protected override bool IsGolden => false;
}
