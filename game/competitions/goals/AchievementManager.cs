namespace FumbleStar;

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
        var targets = Array.Find(ItemCollection.Instance.Achievements, known => known.GoalCondition == medal.GoalCondition)?.TargetArray ?? [];
        var later = user.Notifications.SkipWhile(other => other.Id != news.Id).Skip(1).Count(other => other.Type == news.Type && other.Data == news.Data);
        var level = medal.Level - 1 - later;
        return level >= 0 && level < targets.Length && int.TryParse(targets[level], out var target)
            ? new UserAchievement { GoalCondition = medal.GoalCondition, Value = medal.Value, Level = level + 1, PreviousLevel = level, PreviousTarget = target } : medal;
    }
}
