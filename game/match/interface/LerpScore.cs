namespace FumbleStar;

/// <summary>Counts a team's points up to the new score, and shows the added points on a badge.</summary>
public sealed class LerpScore : Component
{
    /// <summary>Real seconds that the badge stays after the last point.</summary>
    private const float BadgeTime = 2.5f;

    public Label team1Score = null!, team2Score = null!;

    /// <summary>A badge for each team, below its score.</summary>
    public Image team1Badge = null!, team2Badge = null!;

    private Routine? countRoutine;
    private Label? countedLabel;

    /// <summary>True while a team's points are being counted up.</summary>
    public bool IsCounting(bool team2) => countedLabel is not null && countedLabel == (team2 ? team2Score : team1Score);

    public static Image Badge(Transform parent)
    {
        var badge = Widgets.Picture(parent, "score-change");
        var points = Widgets.Caption(badge.Transform, "", 30).FillingParent();
        (points.Color, points.Horizontal) = (Palette.Ink, HorizontalAlignment.Center);
        badge.Object.SetActive(false);
        return badge;
    }

    public void NewScore(bool team2, int oldScore, int newScore)
    {
        var seconds = LevelController.instance?.levelSetting.lerpScoreTime ?? 0;
        var (score, badge) = team2 ? (team2Score, team2Badge) : (team1Score, team1Badge);
        RestartRoutine(ref countRoutine, Count(score, badge, oldScore, newScore, seconds));
    }

    /// <summary>Stops counting. Called when another match begins.</summary>
    public void Stop() => countRoutine?.Stop();

    private IEnumerator<Wait> Count(Label score, Image badge, int from, int to, float seconds)
    {
        badge.GetComponentInChildren<Label>(includeInactive: true)!.Text = $"+{to - from}";
        badge.Object.SetActive(true);
        countedLabel = score;
        try
        {
            World.Tweens.PopUp(badge.Transform, 0.35f).OnRealTime();
            score.Color = Palette.Gold;
            for (var points = from; points != to; points += Math.Sign(to - from))
            {
                score.Text = points.ToString();
                yield return Wait.RealSeconds(seconds / Math.Abs(to - from));
                World.Tweens.Pulse(score.Transform, 0.25f, 0.2f).OnRealTime();
            }
            score.Text = to.ToString();
            countedLabel = null;
            yield return Wait.RealSeconds(BadgeTime);
            yield return Wait.For(World.Tweens.Scale(badge.Transform, 0, 0.2f).Ease(Curve.InBack).OnRealTime());
        }
        finally
        {
            // Resets the display after the count, even if the next score has interrupted it.
            countedLabel = null;
            badge.Object.SetActive(false);
            score.Color = Palette.Text;
            score.Transform.LocalScale = Vector3.One;
        }
    }
}
