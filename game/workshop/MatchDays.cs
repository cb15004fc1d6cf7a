using Orvane.Data;

namespace FumbleStar;

/// <summary>
/// The scene "match-days": the menu, where somebody wins a few league matches by the same requests that a real one makes, looks at all that
/// comes of it, and then at the table. With "./play server --ahead SECONDS" and "--server" one lives through whole seasons in minutes: who
/// comes back has rivals who have played on, or a result. Balances are written into the log.
/// </summary>
public static class MatchDays
{
    public const string Name = "match-days";

    private const int Matches = 8;
    private const float Between = 1.2f; // seconds

    public static void Register(World world) => world.Scenes.Register(Name, static scene =>
    {
        MenuScene.Build(scene);
        new SceneObject("Match days").AddComponent<Player>();
    });

    private sealed class Player : Visitor
    {
        protected override void OnStart() => StartRoutine(Play());

        private IEnumerator<Wait> Play()
        {
            yield return Wait.For(static () => MenuIsThere);
            Tell("comes");
            yield return Wait.For(StartRoutine(Arrive()));
            if (CurrentUser.Instance.user!.League is { Wins: 0 })
                for (var match = 0; match < Matches; match++)
                {
                    DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
                    DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats
                    {
                        Touchdowns = new Vector2(2 + match % 3, 1), Tackles = new Vector2(6, 4), RushYards = new Vector2(90, 40), PassYards = new Vector2(60, 20),
                    });
                    yield return Wait.RealSeconds(Between);
                }
            yield return Wait.For(StartRoutine(SeeAll()));
            Tell("has seen all");
            MiniMenuController.instance!.Open<LeagueTableController>();
        }

        private static void Tell(string what)
        {
            if (CurrentUser.Instance.user is { League: { } standing } user)
                Log.Message($"{what}: {League.Of(user)?.LeagueName}, {standing.Rank.AddOrdinal()} of {ItemCollection.Instance.LeagueGroup.Length} with {standing.Trophies} trophies, {user.Stats?.LeaguePoints} points; {Balance}", includeTimeStamp: false);
        }
    }
}
