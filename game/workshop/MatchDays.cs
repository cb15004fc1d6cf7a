using Orvane.Data;

namespace FumbleStar;

/// <summary>
/// The scene "match-days": the menu, where league matches are won every few seconds by the same requests that a real one makes. With
/// "./play server --ahead SECONDS" and "--server" one lives through whole seasons in minutes.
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

    private sealed class Player : Component
    {
        protected override void OnStart() => StartRoutine(Play());

        private static IEnumerator<Wait> Play()
        {
            yield return Wait.For(static () => CurrentUser.Instance.loggedIn && WaitingPanelController.instance.OrNull() is not { waiting: true });
            if (CurrentUser.Instance.user!.NewUserStage < User.KnowsTheGame) DataManager.Instance.UserNotificationManager_OnNewUserStageUpdated(User.KnowsTheGame);
            for (var match = 0; match < Matches; match++)
            {
                DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
                DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats
                {
                    Touchdowns = new Vector2(2 + match % 3, 1), Tackles = new Vector2(6, 4), RushYards = new Vector2(90, 40), PassYards = new Vector2(60, 20),
                });
                yield return Wait.RealSeconds(Between);
            }
        }
    }
}
