namespace FumbleStar;

/// <summary>The match's clock.</summary>
public sealed class CurrentGame : Component
{
    private static CurrentGame? current;

    public static CurrentGame? instance => current.OrNull();

    /// <summary>Seconds of play so far.</summary>
    public float ElapsedMatchTime;

    /// <summary>The clock runs only while this is set.</summary>
    public bool MatchTimerActive;

    protected override void OnWake() => current = this;

    protected override void OnFrame()
    {
        if (MatchTimerActive) ElapsedMatchTime += Clock.Delta;
    }
}
