namespace FumbleStar;

/// <summary>
/// Knows what news of medals is about. One match may reach several targets of the same medal: each has news of its own, while the medal only tells
/// how things stand now.
/// </summary>
internal static class AchievementManager
{
    /// <summary>The medal as it was when the news was written. Null for one that nobody has.</summary>
    public static UserAchievement? ToldBy(UserNotification news)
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
