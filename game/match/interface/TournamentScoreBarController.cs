namespace FumbleStar;

/// <summary>How far a team is on the way to the points that win a cup's match: a row of lights below the board.</summary>
public sealed class TournamentScoreBarController : InterfaceComponent
{
    // As drawn, from the board's upper left corner.
    private const float Left = -8, Top = 116, Width = 412, Height = 36, Apart = 484, Trophy = 88, TrophyTop = 94;
    private const float Edge = 9, Slant = 5.4f, LightHeight = 26; // of the lights in their frame

    private const float LightTime = 0.08f; // seconds between two that light up

    /// <summary>How far it hangs below the board, with the trophy.</summary>
    public const float RoomBelow = 76;

    public int firstToPoints = 18;
    public bool rightToLeft;

    private int currentPoints;
    private ScoreBarSectionController[] lights = []; // from where they begin
    private Color on;
    private Routine? lighting;

    /// <summary>A bar for each team, and between them what they play for.</summary>
    /// <param name="firstToPoints">Who has so many has won.</param>
    public static (TournamentScoreBarController Team1, TournamentScoreBarController Team2) CreateBoth(Transform board, Team? team1, Team? team2, int firstToPoints)
    {
        var bars = (Create(board, Left, false, TeamColors.Of(team1), firstToPoints), Create(board, Left + Apart, true, TeamColors.Of(team2), firstToPoints));
        if (SpriteManager.Instance.GetEmblemSprite($"Emblems-{GameSettings.Instance.GetString(FS2Settings.TOURNAMENT_TROPHY_KEY)}") is { } picture)
        {
            var trophy = new SceneObject("Trophy", board).AddComponent<Image>().Sized(Trophy, Trophy).Placed(Left + (Width + Apart - Trophy) / 2, TrophyTop);
            (trophy.Sprite, trophy.KeepAspect) = (picture, true);
        }
        return bars;
    }

    private static TournamentScoreBarController Create(Transform board, float left, bool rightToLeft, Color on, int firstToPoints)
    {
        var frame = Widgets.Picture(board, "Shapes/tournament-match/1").Sized(Width, Height).Placed(left, Top);
        return frame.Object.AddComponent<TournamentScoreBarController>(bar => (bar.rightToLeft, bar.on, bar.firstToPoints) = (rightToLeft, on, firstToPoints));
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
            lights[i] = Widgets.Picture(Transform, "Arcade/point").Sized(distance + Slant, LightHeight).Placed(place, (Height - LightHeight) / 2)
                .Object.AddComponent<ScoreBarSectionController>(light => (light.onColor, light.offColor) = (on, Color.Clear));
        }
    }

    public void SetPoints(int points)
    {
        if (points == currentPoints) return;
        currentPoints = points;
        RestartRoutine(ref lighting, Light());
    }

    private IEnumerator<Wait> Light()
    {
        for (var i = 0; i < lights.Length; i++)
        {
            var lit = i < currentPoints;
            if (lit == lights[i].state) continue;
            lights[i].SetState(lit);
            if (!lit) continue;
            lights[i].Object.MovesLike("stamp").SetTrigger("Show");
            yield return Wait.RealSeconds(LightTime);
        }
    }
}
