namespace FumbleStar;

public static class NewsNumbers
{
    /// <summary>What the server's news say in numbers, as "3,500,10" does. A piece that is none counts as 0.</summary>
    public static int[] Numbers(this UserNotification news) => Array.ConvertAll(news.Data.Split(','), static text => int.TryParse(text, out var number) ? number : 0);
}
