namespace FumbleStar;

/// <summary>A row of lights below the scoreboard, one for each point that a team needs to win a cup match.</summary>
public sealed class TournamentScoreBarController : InterfaceComponent
{
    // Positions from the scoreboard's upper left corner, and sizes. Apart is the distance between the left edges of both bars.
    private const float Left = -8, Top = 116, Width = 412, Height = 36, Apart = 484, Trophy = 88, TrophyTop = 94;
    private const float Edge = 9, Slant = 5.4f, LightHeight = 26; // width of the frame around the lights, and slant and height of a light

    private const float LightTime = 0.08f; // seconds between two lights that are switched on

    /// <summary>Height that the bars and the trophy need below the scoreboard.</summary>
    public const float RoomBelow = 76;

    public int firstToPoints = 18;
    public bool rightToLeft;

    private int currentPoints;
    private ScoreBarSectionController[] lights = []; // lights in the order in which they are switched on
    private Color on;
    private Routine? lightRoutine;

    /// <summary>Creates a bar for each team, with the cup's trophy between them.</summary>
    /// <param name="firstToPoints">Points that win the match.</param>
    public static (TournamentScoreBarController Team1, TournamentScoreBarController Team2) CreateBoth(
        Transform board, Team? team1, Team? team2, int firstToPoints)
    {
        var bars = (
            Create(board, Left, false, TeamColors.Of(team1), firstToPoints),
            Create(board, Left + Apart, true, TeamColors.Of(team2), firstToPoints));
        var emblemName = $"Emblems-{GameSettings.Instance.GetString(FS2Settings.TOURNAMENT_TROPHY_KEY)}";
        if (SpriteManager.Instance.GetEmblemSprite(emblemName) is { } picture)
        {
            var trophy = new SceneObject("Trophy", board).AddComponent<Image>()
                .Sized(Trophy, Trophy).Placed(Left + (Width + Apart - Trophy) / 2, TrophyTop);
            (trophy.Sprite, trophy.KeepAspect) = (picture, true);
        }
        return bars;
    }

    private static TournamentScoreBarController Create(Transform board, float left, bool rightToLeft, Color on, int firstToPoints)
    {
        var frame = Widgets.Picture(board, "Shapes/tournament-match/1").Sized(Width, Height).Placed(left, Top);
        return frame.Object.AddComponent<TournamentScoreBarController>(bar =>
            (bar.rightToLeft, bar.on, bar.firstToPoints) = (rightToLeft, on, firstToPoints));
    }

    protected override void OnWake() => Draw();

    private void Draw()
    {
        lights = new ScoreBarSectionController[Math.Max(0, firstToPoints)];
        var distance = (Width - 2 * Edge) / lights.Length;
        for (var i = 0; i < lights.Length; i++)
        {
            var place = Edge + (rightToLeft ? lights.Length - 1 - i : i) * distance;
            Widgets.Picture(Transform, "Arcade/point-off").Sized(distance + Slant, LightHeight).Placed(place, (Height - LightHeight) / 2);
            lights[i] = Widgets.Picture(Transform, "Arcade/point")
                .Sized(distance + Slant, LightHeight).Placed(place, (Height - LightHeight) / 2)
                .Object.AddComponent<ScoreBarSectionController>(light => (light.onColor, light.offColor) = (on, Color.Clear));
        }
    }

    public void SetPoints(int points)
    {
        if (points == currentPoints) return;
        currentPoints = points;
        RestartRoutine(ref lightRoutine, UpdateLights());
    }

    private IEnumerator<Wait> UpdateLights()
    {
        for (var i = 0; i < lights.Length; i++)
        {
            var lit = i < currentPoints;
            if (lit == lights[i].state) continue;
            lights[i].SetState(lit);
            if (!lit) continue;
            lights[i].Object.GetOrAddAnimator("stamp").SetTrigger("Show");
            yield return Wait.RealSeconds(LightTime);
        }
    }
}
