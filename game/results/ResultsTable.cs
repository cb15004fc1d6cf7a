namespace FumbleStar;

/// <summary>
/// Table with the statistics of both teams. The better value of each row is highlighted, and all values count up from 0. The layout is that
/// of content/art/interface/result.svg.
/// </summary>
public sealed class ResultsTable : Component
{
    private const float FirstRow = 88, RowHeight = 50;
    private const float BarWidth = 300, BarHeight = 22;
    private const float CountTime = 0.7f, RowDelay = 0.09f, FirstRowDelay = 0.4f;

    private static readonly Color RowBackground = Color.Html("#192a4d");

    private CurrentGame game = null!;
    private LevelController match = null!;

    public static ResultsTable Create(Transform parent, CurrentGame game, LevelController match)
    {
        var panel = Widgets.Panel(parent).Sized(1120, 498);
        return panel.Object.AddComponent<ResultsTable>(table => (table.game, table.match) = (game, match));
    }

    protected override void OnStart()
    {
        AddTeam(match.team1!, game.Team1Score, left: true, won: game.winners == match.team1);
        AddTeam(match.team2!, game.Team2Score, left: false, won: game.winners == match.team2);
        Text(Transform, "FINAL", 26, Palette.Gold).Sized(160, 50).Placed(480, 20);

        var stats = match.GetTeamMatchStats();
        (string Name, Vector2 Figures)[] rows =
        [
            ("TOUCHDOWNS", stats.Touchdowns), ("FIELD GOALS", stats.FieldGoals),
            ("PASS YARDS", stats.PassYards), ("RUSH YARDS", stats.RushYards),
            ("PASSES CAUGHT", stats.CompletedPasses), ("INTERCEPTIONS", stats.Interceptions),
            ("TACKLES", stats.Tackles), ("BALLS WON", stats.CollectedBall),
        ];
        for (var row = 0; row < rows.Length; row++) AddRow(row, rows[row].Name, rows[row].Figures);
    }

    private void AddTeam(Team team, int score, bool left, bool won)
    {
        var plate = Widgets.TeamPlate(Transform, left).Sized(404, 66).Placed(left ? 40 : 676, 10);
        plate.Color = TeamColors.Of(team);
        plate.Write(team.SecondName, 30).Sized(196, 54).Placed(left ? 66 : 142, 4);
        var points = plate.Write(score.ToString(), 44).Sized(100, 54).Placed(left ? 290 : 14, 4);
        if (won) points.Color = Palette.Gold;
        Widgets.TeamEmblem(Transform, 88).Placed(left ? 8 : 1024, 2).Show(team);
    }

    private void AddRow(int number, string name, Vector2 figures)
    {
        var row = new SceneObject(name, Transform).AddComponent<Image>().Sized(1080, RowHeight).Placed(20, FirstRow + number * RowHeight);
        row.Color = number % 2 == 0 ? RowBackground : Color.Clear;
        Text(row.Transform, name, 19, Palette.Text).Sized(240, RowHeight).Placed(420, 0);

        var most = MathF.Max(1, MathF.Max(figures.X, figures.Y));
        var delay = FirstRowDelay + number * RowDelay;
        AddSide(row.Transform, TeamColors.Of(match.team1), figures.X, figures.X / most, figures.X >= figures.Y, left: true, delay);
        AddSide(row.Transform, TeamColors.Of(match.team2), figures.Y, figures.Y / most, figures.Y >= figures.X, left: false, delay);
    }

    private void AddSide(Transform row, Color color, float figure, float share, bool leads, bool left, float delay)
    {
        var numberColor = leads && figure > 0 ? Palette.Gold : Palette.QuietText;
        var number = Text(row, "0", 28, numberColor).Sized(100, RowHeight).Placed(left ? 4 : 976, 0);
        var sprite = $"score-plate-{(left ? "left" : "right")}-colour";
        var track = Widgets.Picture(row, sprite).Sized(BarWidth, BarHeight).Placed(left ? 112 : 668, (RowHeight - BarHeight) / 2);
        track.Color = Palette.Well;
        // Both bars grow outwards from the middle of the table.
        var bar = Widgets.Picture(track.Transform, sprite).Sized(0, BarHeight).Pinned(left ? Anchors.Right : Anchors.Left);
        bar.Color = leads ? color : Color.Lerp(Palette.Well, color, 0.5f);
        World.Tweens.Value(this, 0, 1, CountTime, done =>
        {
            number.Text = ((int)MathF.Round(figure * done)).ToString();
            bar.Enabled = share * done > 0.05f;
            bar.RectTransform.SetSize(Axis.Horizontal, BarWidth * share * done);
        }).Ease(Curve.Out).After(delay).OnRealTime();
        bar.Enabled = false;
    }

    private static Label Text(Transform parent, string text, float size, Color color)
    {
        var label = Widgets.Caption(parent, text, size);
        (label.Color, label.Horizontal) = (color, HorizontalAlignment.Center);
        return label;
    }
}
