namespace FumbleStar;

/// <summary>Asks the user for a rating and for consent, once the menu has shown all news.</summary>
public sealed class Questions : Component
{
    protected override void OnStart()
    {
        var news = GetComponent<UserNotificationManager>()!;
        RatingPopup.AskIfDue(news);
        if (PrivacyPopupController.HasTelemetry) news.RunWhenIdle(PrivacyPopupController.CheckTargetedAdsSet);
    }
}
