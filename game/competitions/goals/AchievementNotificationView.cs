using Orvane.Audio;

namespace FumbleStar;

/// <summary>Shows a banner at the top of the menu when a medal's target is reached, with the coins it brings.</summary>
public static class AchievementNotificationView
{
    private const string DefaultText = "Completed Achievement!";
    private const float HeadingTime = 1.2f; // seconds for which all medals show the same heading, before their own text

    public static void Show(UserAchievement? achievement, int notificationId) =>
        UserNotificationManager.instance!.Banners.Show("achievement-menu/achievement",
            (banner, time) => ShowTexts(banner, time, achievement),
            () => UserNotificationManager.instance?.AcknowledgeNotification(notificationId));

    private static IEnumerator<Wait> ShowTexts(DrawnPart banner, float time, UserAchievement? achievement)
    {
        var condition = (Goal.Condition)(achievement?.GoalCondition ?? 0);
        if (SpriteManager.Instance.GetEmblemSprite($"medal-{condition}") is { } medal) banner.Picture("medal").Sprite = medal;
        var known = Array.Find(ItemCollection.Instance.Achievements, known => known.GoalCondition == (int)condition);
        var reward = known?.RewardList.Split(',') ?? [];
        var coins = achievement is not null && achievement.PreviousLevel < reward.Length ? reward[achievement.PreviousLevel] : "";
        banner.Show("coins", coins != "");
        banner.Text("coins").Text = $"+{coins}";
        AudioManager.instance?.PlayFromCollection("SFXAchievementComplete");
        banner.Text("achievement-text").Text = "COMPLETED\nACHIEVEMENT!";
        yield return Wait.RealSeconds(HeadingTime);
        var text = achievement is null ? DefaultText : TextOf(condition, achievement.PreviousTarget);
        banner.Text("achievement-text").Text = text.InTwoLines().ToUpperInvariant();
        yield return Wait.RealSeconds(MathF.Max(time - HeadingTime, ReadingTime.Of(text)));
    }

    private static string TextOf(Goal.Condition condition, int target) => condition switch
    {
        Goal.Condition.Touchdowns => $"You got your {target.AddOrdinal()} Touchdown!",
        Goal.Condition.FieldGoals => $"You got your {target.AddOrdinal()} Field Goal!",
        Goal.Condition.RushYards => $"You've Rushed a total of {target:N0} Yards!",
        Goal.Condition.PassYards => $"You've Passed a total of {target:N0} Yards!",
        Goal.Condition.Tackles => $"You've made {target:N0} Tackles!",
        Goal.Condition.Interceptions => $"You've got your {target.AddOrdinal()} Interception!",
        Goal.Condition.KOWins => $"You reached {target} KO {Wins(target)}!",
        Goal.Condition.KOHighScore => $"You reached a KO High Score of {target}!",
        Goal.Condition.LeaguePoints => $"You reached a total of {target:N0} Points!",
        Goal.Condition.LeagueWins => $"You reached {target} {Wins(target)}!",
        Goal.Condition.ReachLeague => $"You've reached league {target}!",
        Goal.Condition.DefeatTeamScore => $"You've defeated a team rated higher than {target}!",
        Goal.Condition.ReachTeamScore => $"Your team's rating reached {target}!",
        _ => DefaultText,
    };

    private static string Wins(int number) => number == 1 ? "Win" : "Wins";
}

/// <summary>
/// Finds the medal that a notification is about. One match may reach several targets of a medal: each has its own notification, while the
/// medal only holds the latest state.
/// </summary>
internal static class AchievementManager
{
    /// <summary>Returns the medal as it was when the notification was written; null if the user doesn't have it.</summary>
    public static UserAchievement? FindFor(UserNotification news)
    {
        var user = CurrentUser.Instance.user!;
        if (Array.Find(user.Achievements, medal => $"{medal.GoalCondition}" == news.Data) is not { } medal) return null;
        var known = Array.Find(ItemCollection.Instance.Achievements, known => known.GoalCondition == medal.GoalCondition);
        var targets = known?.TargetArray ?? [];
        var later = user.Notifications.SkipWhile(other => other.Id != news.Id).Skip(1)
            .Count(other => other.Type == news.Type && other.Data == news.Data);
        var level = medal.Level - 1 - later;
        if (level < 0 || level >= targets.Length || !int.TryParse(targets[level], out var target)) return medal;
        return new UserAchievement
        {
            GoalCondition = medal.GoalCondition, Value = medal.Value, Level = level + 1, PreviousLevel = level, PreviousTarget = target,
        };
    }
}
