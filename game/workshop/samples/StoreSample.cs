namespace FumbleStar;

/// <summary>The tenth day's gift waits, the second television is lit, and the free pack is still there.</summary>
internal static class StoreSample
{
    public static void Add(User user)
    {
        const int untilFour = 5 * 3600 + 7 * 60 + 30;
        user.userDailyGift = new UserDailyGift { DailyGiftLevel = 9, FreePackAvailable = true };
        // The home view stays as it was drawn: the calendar doesn't open by itself.
        LocalStore.Preferences.SetFloat(DailyGiftReminder.LastShown, (float)World.Current.Clock.RealTime);
        user.userFreeGifts = new UserFreeGifts { FreeGiftLevel = 1, RemainingTime = untilFour };
    }
}
