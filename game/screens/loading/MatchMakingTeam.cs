namespace FumbleStar;

/// <summary>One of the two teams that meet before a match: its players, name and coach, on a background in its colour.</summary>
internal sealed class MatchMakingTeam
{
    private const float NameWidth = 350; // width in canvas units for the team's name, beside the badge

    private static readonly Color darkColor = Color.Html("#1a1240");

    private readonly bool isOwn;
    private readonly DrawnPart side;
    private readonly Image ground;
    private readonly EmblemPattern emblemPattern;
    private readonly Image[] emblems; // emblems on the team's badge, and on its side of the tossed coin
    private readonly Label firstName, name;
    private readonly TeamLabelController plate;

    /// <param name="page">The screen on which both teams meet.</param>
    /// <param name="number">1 for the user's team, on the left; 2 for the opponent's team, on the right.</param>
    public MatchMakingTeam(DrawnPart page, int number)
    {
        (isOwn, side, ground) = (number == 1, page[$"Team{number}"], page.Picture($"half-{number}"));
        emblemPattern = EmblemPattern.AddTo(ground, way: isOwn ? 1 : -1);
        emblems = [side["badge"].Picture("emblem"), page["coin"][$"Face{number}"].Picture("emblem")];
        (firstName, name) = (side["plate"].Text("first-name"), side["plate"].Text("name"));
        foreach (var words in (ReadOnlySpan<Label>)[firstName, name]) words.RectTransform.SetSize(Axis.Horizontal, NameWidth);
        var plateColor = side["plate"].Picture($"score-plate-{(isOwn ? "left" : "right")}-colour");
        plate = new TeamLabelController(plateColor, firstName, name, side["coach"].Text("rating"));
    }

    /// <summary>Returns the colour of the background behind a team: a darker shade of the team's colour.</summary>
    public static Color GroundIn(Color team) => Color.Lerp(darkColor, team, 0.39f);

    /// <param name="coach">Name of the coach; null for none.</param>
    /// <param name="paintTime">Seconds until the background has the team's colour.</param>
    public void Show(Team team, string? coach, string? flag, float paintTime = 0)
    {
        DrawPlayers(team, isOwn ? Expression.Happy : Expression.Angry, silhouettes: false);
        for (var i = 0; i < team.players.Length; i++)
        {
            var tag = side[$"player-{i + 1}"];
            tag.Text("name").Text = team.players[i].SecondName.ToUpperInvariant();
            tag.Text("rating").Text = $"{team.players[i].GetAverageStats()}";
        }
        plate.Draw(team);
        foreach (var emblem in emblems) UIEmblemController.Show(emblem, team, UIEmblemController.Offset.Loading);
        side.Show(["plate", "badge"]);
        side.Show("coach", !string.IsNullOrEmpty(coach));
        new TeamNameBoxController(side.Picture("flag"), side["coach"].Text("name")).Draw(coach ?? "", "", flag);

        var color = TeamColors.Of(team);
        side["badge"].Picture("ground").Color = Color.Lerp(Palette.Ink, color, 0.5f);
        var (before, after) = (ground.Color, GroundIn(color));
        ground.World.Tweens.Value(ground, 0, 1, paintTime, done => ground.Color = Color.Lerp(before, after, done)).OnRealTime();
        emblemPattern.Show(team.GetEmblem());
    }

    /// <summary>Shows the name that the user has given to the team.</summary>
    public void ShowName(string first, string second) => new TeamNameLabelView(firstName, name).Draw(first, second);

    /// <summary>Shows one of the random teams that the search passes, as silhouettes without names.</summary>
    public void ShowOutlines(Team team)
    {
        side.Show(["plate", "coach", "badge"], false);
        DrawPlayers(team, Expression.Normal, silhouettes: true);
    }

    private void DrawPlayers(Team team, Expression expression, bool silhouettes)
    {
        UIPlayerCharacterController[] figures = [.. side.Object.GetComponentsInChildren<DrawnPlayer>(includeInactive: true)
            .OrderBy(static player => player.RectTransform.AnchoredX).Select(static player => player.Figure)];
        foreach (var figure in figures) figure.Sprites.silhouette = silhouettes;
        figures.DrawTeam(team, expression);
    }
}
