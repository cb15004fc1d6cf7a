namespace FumbleStar;

/// <summary>One rule that holds wherever somebody is in the game.</summary>
/// <param name="patience">Seconds for which something may be wrong before it is told.</param>
public abstract class Watch(double patience = 0)
{
    private double wrongSince = double.PositiveInfinity;

    /// <summary>What is wrong now; null while all is well.</summary>
    protected abstract string? Look(double now);

    /// <returns>What has been wrong for too long.</returns>
    public string? Follow(double now)
    {
        var wrong = Look(now);
        wrongSince = wrong is null ? double.PositiveInfinity : Math.Min(wrongSince, now);
        return now - wrongSince >= patience ? wrong : null;
    }
}
