namespace FumbleStar;

/// <summary>
/// The scenes "evening-cup", "evening-cup-lost" and "evening-championship": the real menu with the real office, where somebody goes from match
/// to match. Only the matches themselves are left out, and end as they have to. Balances are written into the log.
/// </summary>
public static class EveningScene
{
    private const string Between = "evening-match";

    private static readonly (string Name, Func<Evening, IEnumerator<Wait>> Plan)[] evenings =
    [
        ("evening-cup", static evening => evening.PlayCup(wins: 4)),
        ("evening-cup-lost", static evening => evening.PlayCup(wins: 1)),
        ("evening-championship", static evening => evening.PlayChampionship()),
    ];

    public static void Register(World world)
    {
        world.Scenes.Register(Between, static _ => { });
        foreach (var (name, plan) in evenings)
            world.Scenes.Register(name, scene =>
            {
                MenuScene.Build(scene);
                if (DataManager.Instance.GetComponent<Evening>() is null) DataManager.Instance.Object.AddComponent<Evening>(evening => evening.Plan = plan);
            });
    }

    /// <summary>Stays while scenes change.</summary>
    private sealed class Evening : Component
    {
        private const float Look = 2; // seconds before somebody goes on

        public Func<Evening, IEnumerator<Wait>> Plan = null!;

        private int matches;

        protected override void OnStart() => StartRoutine(Plan(this));

        public IEnumerator<Wait> PlayCup(int wins)
        {
            yield return Wait.For(StartRoutine(Arrive()));
            TournamentMenuController.Open();
            yield return Wait.RealSeconds(Look);
            Press<TournamentSelectController>("enter");
            yield return Wait.RealSeconds(Look);
            for (var game = 1; game <= Math.Min(4, wins + 1); game++)
            {
                Press<TournamentMenuController>("play");
                yield return Wait.For(StartRoutine(Play(GameType.Tournament, game <= wins)));
                yield return Wait.RealSeconds(2 * Look);
            }
        }

        public IEnumerator<Wait> PlayChampionship()
        {
            yield return Wait.For(StartRoutine(Arrive()));
            ChampionshipMenuController.Open();
            yield return Wait.RealSeconds(Look);
            Press<ChampionshipSelectController>("start");
            yield return Wait.RealSeconds(Look);
            foreach (var win in (bool[])[true, false, false, false, false])
            {
                Press<ChampionshipMenuController>("play");
                yield return Wait.For(StartRoutine(Play(GameType.Championship, win)));
                yield return Wait.RealSeconds(Look);
            }
            Press<ChampionshipMenuController>("play");
            yield return Wait.RealSeconds(Look);
            Press<ChampionshipLivesPopup>("pump-up");
        }

        private static IEnumerator<Wait> Arrive()
        {
            yield return Wait.For(static () => CurrentUser.Instance.user is not null && WaitingPanelController.instance is { waiting: false } && !LoadingManager.Instance.loading);
            yield return Wait.RealSeconds(Look);
        }

        private void Press<T>(string button) where T : Component =>
            World.FindComponent<T>()?.GetComponentsInChildren<Button>().First(found => found.Object.Name == button).OnPointerClick(new Pointer(0));

        private IEnumerator<Wait> Play(GameType type, bool win)
        {
            yield return Wait.For(static () => LoadingSceneController.instance.OrNull() is not null);
            World.Scenes.Load(Between);
            yield return Wait.NextFrame;
            var before = Balance;
            DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)type, GameSettings.Instance.GetRecord<Level>(FS2Settings.GAMEPLAY_LEVEL_KEY)!.Id);
            yield return Wait.RealSeconds(0.1f);
            matches++;
            DataManager.Instance.CurrentGame_OnCurrentMatchEnded(win ? 1 : 2, new TeamMatchStats { Touchdowns = win ? new Vector2(matches, 0) : new Vector2(0, matches) });
            yield return Wait.RealSeconds(0.4f);
            Log.Message($"{type} against {GameSettings.Instance.GetRecord<Team>(FS2Settings.GAMEPLAY_TEAM2_KEY)?.ShortCode}, {(win ? "won" : "lost")}: {before} -> {Balance}", includeTimeStamp: false);
            World.Scenes.Load(GameScenes.Menu);
            yield return Wait.NextFrame;
            yield return Wait.For(StartRoutine(Arrive()));
        }

        private static string Balance => CurrentUser.Instance.user?.Currency is { } money ? $"{money.Cash} cash, {money.Coins} coins" : "-";
    }
}
