namespace FumbleStar;

/// <summary>How the menu shows one kind of news.</summary>
/// <param name="Show">Starts to show the news.</param>
/// <param name="Waits">True for news that has to wait until the menu is idle.</param>
/// <param name="IsAcknowledgedLater">True if other code acknowledges the news when the user has seen it. All other news is acknowledged as
/// soon as it is shown.</param>
internal sealed record Announcement(Action<UserNotification> Show, bool Waits = false, bool IsAcknowledgedLater = false)
{
    public static readonly Announcement Nothing = new(static _ => { });

    /// <summary>News that another screen shows and acknowledges.</summary>
    public static readonly Announcement ShownElsewhere = new(static _ => { }, IsAcknowledgedLater: true);
}
