namespace Tools;

/// <summary>
/// The scene "match-days" simulates several league seasons in minutes. A simulated user sends match results by the same requests as a real
/// game, and looks at all news. Then the clock advances to the next season. Balances are logged. Works only in runs that take pictures, as
/// their clock can be advanced.
/// </summary>
public static class MatchDays
{
    public const string Name = "match-days";

    private const float PauseAfterMatch = 1.2f; // seconds
    private const double Days = 3.01; // days by which the clock advances: a season and a little more

    /// <summary>
    /// Results in each season. The first wins lead through several leagues. After two seasons without a match, the rivals are weaker, so
    /// that five wins are enough for promotion. The defeats lead to relegation.
    /// </summary>
    private static readonly (int Wins, int Defeats)[] seasons = [(13, 0), (0, 0), (0, 0), (5, 0), (0, 7), (0, 0)];

    public static void Register(World world) => world.Scenes.Register(Name, static scene =>
    {
        MenuScene.Build(scene);
        if (DataManager.Instance.GetComponent<LeaguePlayer>() is null) DataManager.Instance.Object.AddComponent<LeaguePlayer>();
    });

    /// <summary>Simulated user who plays the seasons. The object stays when scenes change.</summary>
    private sealed class LeaguePlayer : ScriptedUser
    {
        private int matches;

        protected override void OnStart() => StartRoutine(Play());

        private IEnumerator<Wait> Play()
        {
            foreach (var (wins, defeats) in seasons)
            {
                yield return Wait.For(static () => IsMenuReady);
                LogStanding("the user returns");
                yield return Wait.For(StartRoutine(EnterMenu()));
                for (var match = 0; match < wins + defeats; match++)
                {
                    Play(win: match >= defeats);
                    yield return Wait.RealSeconds(PauseAfterMatch);
                }
                yield return Wait.For(StartRoutine(CloseNews()));
                LogStanding("after all news");
                MiniMenuController.instance!.Open<LeagueTableController>();
                yield return Wait.RealSeconds(3 * LookSeconds);
                (Clock.TimeProvider as WallClock)?.Advance(TimeSpan.FromDays(Days).TotalSeconds);
                LoadingManager.Instance.LoadMenu();
                yield return Wait.RealSeconds(LookSeconds);
            }
        }

        /// <summary>
        /// Sends the result of a match. No two results may be equal, as the server would treat the second one as a repeated request.
        /// </summary>
        private void Play(bool win)
        {
            var (own, others) = (win ? 3 : 1, win ? 1 : 3);
            DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            DataManager.Instance.CurrentGame_OnCurrentMatchEnded(win ? 1 : 2, new TeamMatchStats
            {
                Touchdowns = new Vector2(own, others), Tackles = new Vector2(6, 4),
                RushYards = new Vector2(90 + ++matches, 40), PassYards = new Vector2(60, 20),
            });
        }

        private void LogStanding(string what)
        {
            if (CurrentUser.Instance.user is not { League: { } standing } user) return;
            var rank = $"{standing.Rank.AddOrdinal()} of {ItemCollection.Instance.LeagueGroup.Length}";
            var league = $"{League.Of(user)?.LeagueName}, {rank} with {standing.Trophies} trophies, {user.Stats?.LeaguePoints} points";
            Log.Message($"{Clock.RealTime:0} s: {what}: {league}; {Balance}", includeTimeStamp: false);
        }
    }
}
