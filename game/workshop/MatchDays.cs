namespace FumbleStar;

/// <summary>
/// The scene "match-days" runs through some league seasons in minutes. A simulated user plays matches by the same requests as a real game,
/// and looks at all that follows. He comes back when the season is over. Balances are logged. Only runs that take pictures can skip days.
/// </summary>
public static class MatchDays
{
    public const string Name = "match-days";

    private const float PauseAfterMatch = 1.2f; // seconds
    private const double Days = 3.01; // length of a season, and a little more

    /// <summary>
    /// Results in each season. Points lead through the first leagues. During a break, rivals adapt to somebody who plays little, so five
    /// wins then lead to promotion. Defeats lead back down.
    /// </summary>
    private static readonly (int Wins, int Defeats)[] seasons = [(13, 0), (0, 0), (0, 0), (5, 0), (0, 7), (0, 0)];

    public static void Register(World world) => world.Scenes.Register(Name, static scene =>
    {
        MenuScene.Build(scene);
        if (DataManager.Instance.GetComponent<LeaguePlayer>() is null) DataManager.Instance.Object.AddComponent<LeaguePlayer>();
    });

    /// <summary>Belongs to an object that stays when scenes change.</summary>
    private sealed class LeaguePlayer : Visitor
    {
        private int matches;

        protected override void OnStart() => StartRoutine(Play());

        private IEnumerator<Wait> Play()
        {
            foreach (var (wins, defeats) in seasons)
            {
                yield return Wait.For(static () => MenuIsThere);
                LogStanding("comes");
                yield return Wait.For(StartRoutine(Arrive()));
                for (var match = 0; match < wins + defeats; match++)
                {
                    Play(win: match >= defeats);
                    yield return Wait.RealSeconds(PauseAfterMatch);
                }
                yield return Wait.For(StartRoutine(SeeAll()));
                LogStanding("has seen all");
                MiniMenuController.instance!.Open<LeagueTableController>();
                yield return Wait.RealSeconds(3 * Look);
                (Clock.TimeProvider as WallClock)?.Advance(TimeSpan.FromDays(Days).TotalSeconds);
                LoadingManager.Instance.LoadMenu();
                yield return Wait.RealSeconds(Look);
            }
        }

        /// <summary>Sends the result of a match. No two are equal, or the server would take the second for a repeated request.</summary>
        private void Play(bool win)
        {
            var (own, others) = (win ? 3 : 1, win ? 1 : 3);
            DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            DataManager.Instance.CurrentGame_OnCurrentMatchEnded(win ? 1 : 2, new TeamMatchStats
            {
                Touchdowns = new Vector2(own, others), Tackles = new Vector2(6, 4), RushYards = new Vector2(90 + ++matches, 40), PassYards = new Vector2(60, 20),
            });
        }

        private void LogStanding(string what)
        {
            if (CurrentUser.Instance.user is { League: { } standing } user)
                Log.Message($"{Clock.RealTime:0} s: {what}: {League.Of(user)?.LeagueName}, {standing.Rank.AddOrdinal()} of {ItemCollection.Instance.LeagueGroup.Length} with {standing.Trophies} trophies, {user.Stats?.LeaguePoints} points; {Balance}", includeTimeStamp: false);
        }
    }
}
