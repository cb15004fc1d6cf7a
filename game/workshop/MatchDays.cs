namespace FumbleStar;

/// <summary>
/// The scene "match-days" lives through some seasons in minutes: somebody plays league matches by the same requests that a real one makes, looks at
/// all that comes of it, and comes back when the season is over. Balances are written into the log. Where no pictures are taken, days pass as they do.
/// </summary>
public static class MatchDays
{
    public const string Name = "match-days";

    private const float Between = 1.2f; // seconds
    private const double Days = 3.01; // of a season, and a little more

    /// <summary>Points lead through the first leagues. After holidays, in which his rivals get used to playing little, somebody leads his group, moves up, and can't stay there.</summary>
    private static readonly (int Wins, int Defeats)[] seasons = [(13, 0), (0, 0), (0, 0), (5, 0), (0, 7), (0, 0)];

    public static void Register(World world) => world.Scenes.Register(Name, static scene =>
    {
        MenuScene.Build(scene);
        if (DataManager.Instance.GetComponent<Player>() is null) DataManager.Instance.Object.AddComponent<Player>();
    });

    /// <summary>Stays while scenes change.</summary>
    private sealed class Player : Visitor
    {
        private int matches;

        protected override void OnStart() => StartRoutine(Play());

        private IEnumerator<Wait> Play()
        {
            foreach (var (wins, defeats) in seasons)
            {
                yield return Wait.For(static () => MenuIsThere);
                Tell("comes");
                yield return Wait.For(StartRoutine(Arrive()));
                for (var match = 0; match < wins + defeats; match++)
                {
                    Play(win: match >= defeats);
                    yield return Wait.RealSeconds(Between);
                }
                yield return Wait.For(StartRoutine(SeeAll()));
                Tell("has seen all");
                MiniMenuController.instance!.Open<LeagueTableController>();
                yield return Wait.RealSeconds(3 * Look);
                (Clock.OnTheWall as WallClock)?.Pass(TimeSpan.FromDays(Days).TotalSeconds);
                LoadingManager.Instance.LoadMenu();
                yield return Wait.RealSeconds(Look);
            }
        }

        /// <summary>No two are alike, else the office would take one for the other, told once more.</summary>
        private void Play(bool win)
        {
            var (own, others) = (win ? 3 : 1, win ? 1 : 3);
            DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            DataManager.Instance.CurrentGame_OnCurrentMatchEnded(win ? 1 : 2, new TeamMatchStats
            {
                Touchdowns = new Vector2(own, others), Tackles = new Vector2(6, 4), RushYards = new Vector2(90 + ++matches, 40), PassYards = new Vector2(60, 20),
            });
        }

        private void Tell(string what)
        {
            if (CurrentUser.Instance.user is { League: { } standing } user)
                Log.Message($"{Clock.RealTime:0} s: {what}: {League.Of(user)?.LeagueName}, {standing.Rank.AddOrdinal()} of {ItemCollection.Instance.LeagueGroup.Length} with {standing.Trophies} trophies, {user.Stats?.LeaguePoints} points; {Balance}", includeTimeStamp: false);
        }
    }
}
