using Orvane.Audio;

namespace FumbleStar;

/// <summary>A banner at the top of the menu: something that the user has done so often that it deserves a medal, and coins.</summary>
public sealed class AchievementNotificationView : InterfaceComponent
{
    private const string DefaultText = "Completed Achievement!";
    private const int Order = 11_000; // over the header, below popups
    private const float Top = 14;

    public float displayTime = 4; // real seconds

    private readonly Queue<(UserAchievement? Achievement, int NotificationId)> waiting = new();
    private Routine? showing;

    public static AchievementNotificationView Create() => Canvas.Create("Achievements", Order).Object.AddComponent<AchievementNotificationView>();

    /// <summary>Those that have been reached together come one after another. They are in nobody's way, so nothing else waits for them.</summary>
    public void Show(UserAchievement? achievement, int notificationId)
    {
        waiting.Enqueue((achievement, notificationId));
        if (showing is not { Done: false }) showing = StartRoutine(ShowAll());
    }

    private IEnumerator<Wait> ShowAll()
    {
        while (waiting.Count > 0)
        {
            yield return Wait.For(UserNotificationManager.MenuIsFree);
            var (achievement, id) = waiting.Dequeue();
            yield return Wait.For(StartRoutine(Tell(achievement)));
            UserNotificationManager.instance?.AcknowledgeNotification(id);
        }
    }

    private IEnumerator<Wait> Tell(UserAchievement? achievement)
    {
        var banner = Widgets.Drawn(Transform, "achievement-menu/achievement");
        banner.Object.GetOrAddComponent<CanvasGroup>().Pinned(Anchors.Top, 0, Top).CatchesPointers = false;
        var animator = banner.Object.MovesLike("banner");
        var condition = (Goal.Condition)(achievement?.GoalCondition ?? 0);
        if (Resources.FindSprite("Badges", $"medal-{condition}") is { } medal) banner.Picture("medal").Sprite = medal;
        var reward = Array.Find(ItemCollection.Instance.Achievements, known => known.GoalCondition == (int)condition)?.RewardList.Split(',') ?? [];
        var coins = achievement is not null && achievement.PreviousLevel < reward.Length ? reward[achievement.PreviousLevel] : "";
        banner.Show("coins", coins != "");
        banner.Text("coins").Text = $"+{coins}";
        banner.Text("achievement-text").Text = "COMPLETED\nACHIEVEMENT!";
        animator.SetTrigger("Show");
        AudioManager.instance?.PlayFromCollection("SFXAchievementComplete");
        var time = waiting.Count == 0 ? displayTime : displayTime / 2; // nobody wants to watch a parade
        yield return Wait.RealSeconds(time / 3.3f);
        banner.Text("achievement-text").Text = InTwoLines(achievement is null ? DefaultText : TextOf(condition, achievement.PreviousTarget)).ToUpperInvariant();
        yield return Wait.RealSeconds(time - time / 3.3f);
        animator.SetTrigger("Hide");
        yield return Wait.RealSeconds(0.3f);
        banner.Object.Destroy();
    }

    internal static string TextOf(Goal.Condition condition, int target) => condition switch
    {
        Goal.Condition.Touchdowns => $"You got your {target.AddOrdinal()} Touchdown!",
        Goal.Condition.FieldGoals => $"You got your {target.AddOrdinal()} Field Goal!",
        Goal.Condition.RushYards => $"You've Rushed a total of {target} Yards!",
        Goal.Condition.PassYards => $"You've Passed a total of {target} Yards!",
        Goal.Condition.Tackles => $"You've made {target} Tackles!",
        Goal.Condition.Interceptions => $"You've got your {target.AddOrdinal()} Interception!",
        Goal.Condition.KOWins => $"You reached {target} KO Wins!",
        Goal.Condition.KOHighScore => $"You reached a KO High Score of {target}!",
        Goal.Condition.LeaguePoints => $"You reached a total of {target} Points!",
        Goal.Condition.LeagueWins => $"You reached {target} Wins!",
        Goal.Condition.ReachLeague => $"You've reached league {target}!",
        Goal.Condition.DefeatTeamScore => $"You've defeated a team rated higher than {target}!",
        Goal.Condition.ReachTeamScore => $"Your teams rating reached {target}!",
        _ => DefaultText,
    };

    /// <summary>Broken at the blank nearest to the middle.</summary>
    private static string InTwoLines(string text)
    {
        var blank = Enumerable.Range(0, text.Length).Where(i => text[i] == ' ').MinBy(i => Math.Abs(i - text.Length / 2));
        return blank == 0 ? text : $"{text[..blank]}\n{text[(blank + 1)..]}";
    }
}
