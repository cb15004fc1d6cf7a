namespace Tools;

/// <summary>
/// The scenes "evening-league", "evening-cup", "evening-championship" and "evening-knockouts" simulate a user who plays several matches
/// with the real menu and server. The computer plays for both teams: the user wins with "--home-level 4 --away-level 0", and loses with
/// swapped levels. Results and balances are logged. "short-evening-league" and so on skip the matches: the better team wins at the
/// kick-off.
/// </summary>
public static class EveningScene
{
    private static readonly (string Name, Func<Evening, IEnumerator<Wait>> Plan)[] evenings =
    [
        ("evening-league", static evening => evening.PlayLeague()),
        ("evening-cup", static evening => evening.PlayCup()),
        ("evening-championship", static evening => evening.PlayChampionship()),
        ("evening-knockouts", static evening => evening.PlayKnockouts()),
    ];

    public static void Register(World world)
    {
        foreach (var (name, plan) in evenings)
            foreach (var isShort in (ReadOnlySpan<bool>)[false, true])
                world.Scenes.Register(isShort ? $"short-{name}" : name, scene =>
                {
                    MenuScene.Build(scene);
                    if (DataManager.Instance.GetComponent<Evening>() is not null) return;
                    DataManager.Instance.Object.AddComponent<Evening>(evening => (evening.Plan, evening.IsShort) = (plan, isShort));
                });
    }

    /// <summary>Simulated user who plays the matches of an evening. The object stays when scenes change.</summary>
    private sealed class Evening : ScriptedUser
    {
        private const int Knockouts = 3, LeagueMatches = 5;

        public Func<Evening, IEnumerator<Wait>> Plan = null!;
        public bool IsShort;

        protected override void OnStart() => StartRoutine(Plan(this));

        /// <summary>Lets the computer play for both sides.</summary>
        protected override void OnFrame()
        {
            if (LevelController.instance is { } match) match.spectateMode = true;
        }

        public IEnumerator<Wait> PlayLeague()
        {
            yield return Wait.For(StartRoutine(EnterMenu()));
            for (var match = 0; match < LeagueMatches; match++)
            {
                Press<LeagueMenuController>("play");
                yield return Wait.For(StartRoutine(Play()));
            }
        }

        public IEnumerator<Wait> PlayCup()
        {
            yield return Wait.For(StartRoutine(EnterMenu()));
            TournamentMenuController.Open();
            yield return Wait.RealSeconds(LookSeconds);
            Press<TournamentSelectController>("enter");
            yield return Wait.RealSeconds(LookSeconds);
            while (TournamentMenuController.ActiveCupOf(CurrentUser.Instance.user!.TournamentStatus) is not null)
            {
                Press<TournamentMenuController>("play");
                yield return Wait.For(StartRoutine(Play()));
            }
            yield return Wait.For(StartRoutine(Celebrate<TournamentMenuController>()));
        }

        /// <summary>Plays a championship until its trophy is won.</summary>
        public IEnumerator<Wait> PlayChampionship()
        {
            yield return Wait.For(StartRoutine(EnterMenu()));
            ChampionshipMenuController.Open();
            yield return Wait.RealSeconds(LookSeconds);
            Press<ChampionshipSelectController>("start");
            yield return Wait.RealSeconds(LookSeconds);
            while (ChampionshipMenuController.ActiveRun is { } run)
            {
                var stage = run.CurrentStage;
                Press<ChampionshipMenuController>("play");
                yield return Wait.RealSeconds(LookSeconds);
                if (LoadingManager.Instance.loading) yield return Wait.For(StartRoutine(Play()));
                else if (World.FindComponent<DraftMenuController>() is { } draft) yield return Wait.For(StartRoutine(Pick(draft)));
                else if (MenuPopupManager.instance!.TopPopup is not null) Press<ChampionshipLivesPopup>("pump-up");
                yield return Wait.For(StartRoutine(CloseNews()));
                if (run.CurrentStage != stage) LogWithTime($"stage {run.CurrentStage + 1}: {Balance}");
            }
            yield return Wait.For(StartRoutine(Celebrate<ChampionshipMenuController>()));
        }

        /// <summary>Waits for the celebration of a title, then opens the packs that follow.</summary>
        private IEnumerator<Wait> Celebrate<T>() where T : Component
        {
            yield return Wait.RealSeconds(3 * LookSeconds);
            yield return Wait.For(StartRoutine(CloseNews()));
            Press<T>("play");
        }

        /// <summary>Picks the first player of a draft, then ends it.</summary>
        private IEnumerator<Wait> Pick(DraftMenuController draft)
        {
            Press(draft, "draft-button");
            yield return Wait.RealSeconds(3 * LookSeconds);
            draft.OnCancel();
            Press<ModalPanel>("yes");
            yield return Wait.RealSeconds(LookSeconds);
        }

        public IEnumerator<Wait> PlayKnockouts()
        {
            yield return Wait.For(StartRoutine(EnterMenu()));
            for (var run = 0; run < Knockouts; run++)
            {
                MiniMenuController.instance!.Open<ArcadeMenuController>();
                yield return Wait.RealSeconds(LookSeconds);
                Press<ArcadeMenuController>("play");
                yield return Wait.For(StartRoutine(Play()));
            }
        }

        private static bool IsHomeTeamBetter =>
            GameSettings.Instance.GetInt(FS2Settings.FRIENDLY_DIFFICULTY_LEVEL_KEY)
            >= GameSettings.Instance.GetInt(FS2Settings.ENEMY_DIFFICULTY_LEVEL_KEY);

        /// <summary>Logs an event with its time in seconds, so that it can be found in a strip of pictures.</summary>
        private void LogWithTime(string what) => Log.Message($"{Clock.RealTime:0} s: {what}", includeTimeStamp: false);

        /// <summary>Waits for the result of a match, then goes back to the menu.</summary>
        private IEnumerator<Wait> Play()
        {
            var before = Balance;
            LogWithTime("a match begins");
            if (IsShort)
            {
                yield return Wait.For(static () => InstantMatchEnd.CanEnd);
                InstantMatchEnd.End(IsHomeTeamBetter ? WinningTeam.Player1 : WinningTeam.Player2);
            }
            yield return Wait.For(() => World.FindComponent<MatchEndController>() is not null);
            var (game, rivals) = (CurrentGame.Instance, LevelController.instance!.team2);
            yield return Wait.RealSeconds(3 * LookSeconds);
            LogWithTime($"{game.GameType} against {rivals?.ShortCode}, {game.Team1Score} : {game.Team2Score}: {before} -> {Balance}");
            Press(World.FindComponent<MatchEndController>(), "menu");
            yield return Wait.RealSeconds(LookSeconds);
            yield return Wait.For(StartRoutine(EnterMenu()));
            yield return Wait.RealSeconds(2 * LookSeconds);
        }
    }
}
