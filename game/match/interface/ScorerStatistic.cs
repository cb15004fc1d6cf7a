namespace FumbleStar;

/// <summary>
/// Part of the goal panel with the scorer's name and statistics. It shows the number of touchdowns or field goals, or several statistics in
/// turn.
/// </summary>
public sealed class ScorerStatistic : Component
{
    private const float ChangeTime = 0.2f;

    private Image emblem = null!;
    private Label playerNameText = null!, statTextName = null!, statTextValue = null!;
    private PlayerController scorer = null!;
    private readonly List<int> displayedStatIndices = [];
    private Routine? showRoutine;

    private static LevelController Match => LevelController.instance!;
    private static LevelSettings Settings => Match.levelSetting;

    public static ScorerStatistic Create(Transform parent)
    {
        var well = Widgets.Well(parent).Sized(556, 120);
        well.Object.Name = "Statistic";
        return well.Object.AddComponent<ScorerStatistic>(statistic => statistic.Build(well.Transform));
    }

    private void Build(Transform well)
    {
        playerNameText = Widgets.Caption(well, "", 30).Sized(270, 44).Placed(28, 14);
        playerNameText.SmallestSize = 15;
        statTextName = Widgets.Caption(well, "", 22).Sized(250, 36).Placed(28, 62);
        statTextName.Color = Palette.QuietText;
        emblem = Widgets.Icon(well, "goal-emblem-touchdown", 136).Placed(300, -8);
        statTextValue = Widgets.Caption(well, "", 76).Sized(112, 100).Placed(428, 10);
        (statTextValue.Color, statTextValue.Horizontal, statTextValue.SmallestSize) = (Palette.Gold, HorizontalAlignment.Center, 30);
        statTextValue.TextStyle = TextStyles.OnButton;
    }

    public void Show(PlayerController scorer, GoalPanelController.GoalPanelType type)
    {
        this.scorer = scorer;
        playerNameText.Text = scorer.player!.FullName();
        var touchdown = type == GoalPanelController.GoalPanelType.Touchdown;
        emblem.Sprite = Widgets.Sprite(touchdown ? "goal-emblem-touchdown" : "goal-emblem-field-goal");
        statTextName.Text = NameOf(touchdown ? MatchStatistic.Touchdowns : MatchStatistic.FieldGoals);
    }

    public void CountUp(int count) => RestartRoutine(ref showRoutine, CountLater(count));
    public void Cycle(MatchStatistic[] statistics) => RestartRoutine(ref showRoutine, ShowInTurn(statistics));
    public void Stop() => showRoutine?.Stop();

    /// <summary>
    /// Shows the scorer's number of touchdowns or field goals before this score, then the new number. The number changes halfway through
    /// the celebration, but always before a press can end the celebration.
    /// </summary>
    private IEnumerator<Wait> CountLater(int count)
    {
        statTextValue.Text = $"{count - 1}";
        yield return Wait.UnpausedSeconds(MathF.Min(Match.scoring.CelebrationTime / 2, Settings.allowSkipAfterTime * 0.7f));
        ChangeValue(count);
    }

    private void ChangeValue(int value)
    {
        statTextValue.Text = value.ToString();
        World.Tweens.Pulse(statTextValue.Transform, 0.5f, 0.4f).OnRealTime();
    }

    /// <summary>Shows one statistic after another. The last one stays if the celebration ends too soon to read another.</summary>
    private IEnumerator<Wait> ShowInTurn(MatchStatistic[] statistics)
    {
        var (time, left) = (Settings.statDisplayTime + ChangeTime, Match.scoring.CelebrationTime);
        for (var index = 0; statistics.Length > 0; index = NextIndex(index, statistics.Length))
        {
            displayedStatIndices.Add(index);
            statTextName.Text = NameOf(statistics[index]);
            ChangeValue(Match.GetMatchStatistic(scorer.player!, scorer.InTeam2, statistics[index]));
            yield return Wait.UnpausedSeconds(time);
            left -= time;
            if (left < time) yield break;
        }
    }

    /// <summary>Returns the index of the next statistic, in order or at random. Random choices avoid repetitions.</summary>
    private int NextIndex(int index, int count)
    {
        if (!Settings.randomStatSequence) return (index + 1) % count;
        for (var draws = 0; displayedStatIndices.Contains(index) && draws < count; draws++)
            index = World.CosmeticRandom.Range(0, count - 1);
        return index;
    }

    internal static string NameOf(MatchStatistic statistic) => statistic switch
    {
        MatchStatistic.PassYards => "Pass Yards",
        MatchStatistic.RushYards => "Rush Yards",
        MatchStatistic.FieldGoals => "Field Goals",
        _ => statistic.ToString(),
    };
}
