namespace FumbleStar;

/// <summary>The pieces that lie over a match, each in a scene of its own, to look at and to try out.</summary>
public static class InterfaceGallery
{
    private static readonly (string Name, Action<Transform> Show)[] Pieces =
    [
        ("scoreboard", ShowScoreboard),
    ];

    public static void Register(World world)
    {
        foreach (var (name, show) in Pieces) world.Scenes.Register(name, _ => show(OnGround()));
    }

    private static Transform OnGround()
    {
        var canvas = Canvas.Create("Gallery");
        new SceneObject("Ground", canvas.Transform).AddComponent<Image>().Filling().Color = Color.Html("#43318f");
        return canvas.Transform;
    }

    private static Team Team(int place)
    {
        var team = ItemCollection.Instance.OfflineTeams[place].Copy();
        team.AssignItems();
        return team;
    }

    /// <summary>Both teams score in turn.</summary>
    private static void ShowScoreboard(Transform canvas)
    {
        var board = Scoreboard.Create(canvas);
        (board.Team1NameTxt.Text, board.Team2NameTxt.Text, board.TimerTxt.Text) = ("Foxes", "Owls", "11:47");
        board.ShowTeams(Team(0), Team(1));
        board.ShowQuarter(3, "3rd");
        board.Object.AddComponent<Act>().Steps = Scores;

        IEnumerator<Wait> Scores()
        {
            for (int home = 20, away = 24;; home += 6, away += 3)
            {
                (board.Team1ScoreTxt.Text, board.Team2ScoreTxt.Text) = ($"{home}", $"{away}");
                yield return Wait.Seconds(1);
                board.SetTicker("\u2605 TOUCHDOWN! ", 30, 0.1f);
                board.ShowTicker();
                board.SetLerpScore(team2: false, home, away, home + 6);
                yield return Wait.Seconds(4);
                board.SetLerpScore(team2: true, home + 6, away, away + 3);
                yield return Wait.Seconds(4);
                board.HideTicker();
            }
        }
    }

    /// <summary>Does one thing after another once its scene is there.</summary>
    private sealed class Act : Component
    {
        public Func<IEnumerator<Wait>> Steps = null!;

        protected override void OnStart() => StartRoutine(Steps());
    }
}
