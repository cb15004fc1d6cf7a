namespace FumbleStar;

/// <summary>A rule that must always hold, wherever the user is in the game.</summary>
/// <param name="patience">Seconds for which the rule may be broken before that is reported.</param>
public abstract class GameCheck(double patience = 0)
{
    private double wrongSince = double.PositiveInfinity;

    /// <summary>Returns what is wrong now; null if nothing is.</summary>
    protected abstract string? Check(double now);

    /// <returns>The fault, if it has lasted for longer than the patience; otherwise null.</returns>
    public string? FindFault(double now)
    {
        var wrong = Check(now);
        wrongSince = wrong is null ? double.PositiveInfinity : Math.Min(wrongSince, now);
        return now - wrongSince >= patience ? wrong : null;
    }
}
