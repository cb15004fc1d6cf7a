namespace FumbleStar;

/// <summary>A team's name over the place where it lines up.</summary>
public sealed class TeamNameTextController : Component
{
    private const float Size = 0.5f, SecondsShown = 3;

    public static readonly Template Template = new("Team name", root => root.AddComponent<TeamNameTextController>());

    private TextRenderer text = null!;

    protected override void OnWake() => text = Object.AddComponent<TextRenderer>(text =>
    {
        (text.Size, text.LetterStyle, text.SortingOrder, text.Visible) = (Size, LetterStyle.Sport, 4000, false);
    });

    /// <param name="useTeamColors">Else it is white.</param>
    public void Draw(Team team, Color color1, Color color2, bool useTeamColors)
    {
        text.Text = $"{team.FirstName} {team.SecondName}".ToUpperInvariant();
        if (useTeamColors) (text.Color, text.TextStyle) = (color2, new TextStyle { Outline = 0.16f, OutlineColor = color1 });
    }

    public void Show()
    {
        text.Visible = true;
        Object.Destroy(SecondsShown);
    }
}
