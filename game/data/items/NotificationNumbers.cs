namespace FumbleStar;

public static class NotificationNumbers
{
    /// <summary>
    /// Returns the numbers in a notification from the server, such as "3,500,10". A part that isn't a number counts as 0.
    /// </summary>
    public static int[] ReadNumbers(this UserNotification notification) =>
        Array.ConvertAll(notification.Data.Split(','), static text => int.TryParse(text, out var number) ? number : 0);
}
