namespace FumbleStar;

/// <summary>Knows what has become of the news that the server sent.</summary>
public sealed class UserNotificationManager : Component
{
    private static UserNotificationManager? present;

    /// <summary>Null in scenes that show no news.</summary>
    public static UserNotificationManager? instance => present.OrNull();

    /// <summary>The server knows that these have arrived.</summary>
    public List<int> acknowledgedNotificationIds = [];

    protected override void OnWake() => present = this;
}
