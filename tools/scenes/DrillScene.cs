namespace Tools;

/// <summary>
/// The scene "drills" demonstrates the tasks of behaviour trees: three players and an opponent follow one demonstration tree after another.
/// Their active tasks are shown above them. An edited tree takes effect at once.
/// </summary>
public static class DrillScene
{
    public const string Name = "drills";

    /// <summary>Seconds for which the players follow each behaviour tree.</summary>
    public const float Length = 8;

    public static readonly string[] Drills = ["drill-places", "drill-passing", "drill-roles", "drill-shadowing"];

    private static readonly PlayerPosition[] positions = [PlayerPosition.FullBack, PlayerPosition.QuarterBack, PlayerPosition.Centre];

    public static void Build(Scene scene)
    {
        FlatCamera.Add("#a9dff9", y: 2.4f, reach: 6.5f);
        var ground = new TrainingGround(new LevelSettings().defaultTimescale);
        TrainingScene.AddGrass();
        new SceneObject("Faces").AddComponent<ExpressionController>();
        new SceneObject("Thoughts").AddComponent<BehaviorView>();
        var teams = ItemCollection.Instance.OfflineTeams;
        for (var i = 0; i < positions.Length; i++) TrainingScene.AddPlayer(ground, -9 + 5 * i, team2: false, teams[0], i);
        TrainingScene.AddPlayer(ground, 6, team2: true, teams[1]);
        StartDrills(ground);
    }

    /// <summary>Starts the demonstration with the players on the field.</summary>
    public static void StartDrills(TrainingGround ground)
    {
        var match = ground.Match;
        match.spectateMode = true; // the computer controls all players
        match.behaviourSettings = [new BehaviourSettings()];
        var level = match.levelSetting;
        // Moves the zones towards the middle of the field, so that all are in view.
        (level.fullBackZone, level.quarterBackZone, level.centerZone) = (new(-8, -6), new(-2, 0), new(4, 6));
        new SceneObject("Order").AddComponent<TeamStates>();
        match.team1AIController = AddTeam(match.Player1Characters, team2: false);
        match.team2AIController = AddTeam(match.Player2Characters, team2: true);
        ground.AddBall(-6, 0);
        foreach (var opponent in match.Player2Characters) opponent.preventAttachmentCollection = true;
        match.StartPlay();
        new SceneObject("Coach").At(0, 8).AddComponent<DrillRunner>();
    }

    private static TeamAIController AddTeam(List<PlayerController> players, bool team2) =>
        new SceneObject("Team").AddComponent<TeamAIController>(team =>
            (team.players, team.team2, team.timeBetweenChasingPlayerChanges) = (players, team2, 1));

    private sealed class DrillRunner : Component
    {
        private TextRenderer board = null!;

        protected override void OnStart()
        {
            board = Object.AddComponent<TextRenderer>(static board =>
            {
                (board.Size, board.FontStyle) = (0.5f, FontStyle.Text);
                (board.Color, board.Horizontal) = (Color.Html("#1d2233"), HorizontalAlignment.Center);
            });
            StartRoutine(RunDrills());
        }

        private IEnumerator<Wait> RunDrills()
        {
            yield return Wait.NextFrame; // positions in the team are assigned in the first frame
            var match = LevelController.instance!;
            for (var i = 0; ; i = (i + 1) % Drills.Length)
            {
                board.Text = Drills[i];
                for (var place = 0; place < match.Player1Characters.Count; place++)
                {
                    var type = place == 0 ? Play.PlayerType.DefenceBlock : Play.PlayerType.DefenceChaser;
                    match.Player1Characters[place].behavior!.AssignRole(positions[place], type, TreeAsset.Load(Drills[i]));
                }
                foreach (var opponent in match.Player2Characters)
                    opponent.behavior!.AssignBehaviour(0, TreeAsset.Load(Drills[0]), applyDifficultySetting: false);
                yield return Wait.Seconds(Length);
            }
        }
    }
}
