namespace Tools;

/// <summary>Checks a rule that must always hold, on all screens and in matches.</summary>
/// <param name="patience">Seconds that a rule may be broken without a report.</param>
public abstract class GameCheck(double patience = 0)
{
    private double wrongSince = double.PositiveInfinity;

    /// <summary>Called after each frame, while <see cref="FindFault"/> is called less often.</summary>
    public virtual void OnFrame() { }

    /// <summary>Returns a message if the rule is broken now; otherwise null.</summary>
    protected abstract string? Check(double now);

    /// <summary>
    /// Returns the message of <see cref="Check"/> if the rule has been broken for at least as long as the patience allows; otherwise null.
    /// </summary>
    public virtual string? FindFault(double now)
    {
        var wrong = Check(now);
        wrongSince = wrong is null ? double.PositiveInfinity : Math.Min(wrongSince, now);
        return now - wrongSince >= patience ? wrong : null;
    }
}
