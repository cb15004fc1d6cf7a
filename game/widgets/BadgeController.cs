namespace FumbleStar;

/// <summary>A team's rating on bronze, silver, gold or diamond.</summary>
public sealed class BadgeController : Component
{
    public Image? badge;
    public Label? ratingLabel;
    public Color[] ratingColors = [Color.Html("#d6884c"), Color.Html("#c3d0e2"), HouseColors.Gold, HouseColors.SecondUser];

    public void Draw(Team? team)
    {
        if (team is null) return;
        var rating = (team.Speed + team.Stamina + team.Agility + team.BallControl + team.Strength) / 5;
        var (sprite, color) = rating switch { > 90 => ("diamond1", 3), > 80 => ("gold1", 2), > 70 => ("silver1", 1), _ => ("bronze1", 0) };
        if (badge is not null) badge.Sprite = SpriteManager.Instance.GetEmblemSprite(sprite);
        if (ratingLabel is not null) (ratingLabel.Text, ratingLabel.Color) = ($"{rating:00}", ratingColors[color]);
    }
}
