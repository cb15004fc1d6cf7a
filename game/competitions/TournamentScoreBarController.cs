namespace FumbleStar;

/// <summary>A team's points as lights in a row.</summary>
public sealed class TournamentScoreBarController : Component
{
    public bool rightToLeft;
    public Graphic[] sections = [];
    public Color lit = HouseColors.Gold, unlit = HouseColors.Well;

    public void SetPoints(int points)
    {
        for (var i = 0; i < sections.Length; i++)
            sections[i].Color = (rightToLeft ? sections.Length - 1 - i : i) < points ? lit : unlit;
    }
}
