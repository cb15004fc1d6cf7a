namespace FumbleStar;

/// <summary>
/// Calculates how long a text must stay visible that disappears by itself: <c>yield return Wait.RealSeconds(ReadingTime.Of(text))</c>.
/// </summary>
public static class ReadingTime
{
    private const float NoticeTime = 0.5f, CharactersPerSecond = 12; // of a slow reader

    /// <summary>Returns the real seconds that a slow reader needs for texts that are shown at the same time.</summary>
    public static float Of(params ReadOnlySpan<string> texts)
    {
        var characters = 0;
        foreach (var text in texts) characters += text.Length;
        return NoticeTime + characters / CharactersPerSecond;
    }
}
