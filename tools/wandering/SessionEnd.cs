namespace Tools;

/// <summary>Thrown to end a session at any point of the simulation.</summary>
internal sealed class SessionEndedException : Exception;

/// <summary>
/// Ends a session: the user closes the game, or the power fails. Most sessions end shortly after a request, a popup or another scene has
/// begun, as data is most easily lost then.
/// </summary>
internal sealed class SessionEnd
{
    private const double LongestPause = 20, Never = 1e9; // seconds; a session ends after LongestPause without a request, popup or scene

    // Possible seconds from the beginning of a request, popup or scene to the end of the session.
    private static readonly double[] delays = [0, 0, 1 / 30.0, 0.1, 0.3, 1, 3];

    private readonly SimulatedSession session;
    private readonly double earliest, delay, latest;
    private readonly bool lastRequestsArrive;
    private double endsAt = double.PositiveInfinity;
    private (string Place, WebCall? Request)? before;

    /// <param name="longest">Longest duration of the session in seconds.</param>
    public SessionEnd(SimulatedSession session, UserHabits habits, double longest)
    {
        var chance = session.Random;
        this.session = session;
        PowerFails = chance.NextBool(habits.PowerCutShare);
        lastRequestsArrive = chance.NextBool(0.5f);
        (earliest, delay, latest) = (habits.LongestSession * chance.Range(0.2f, 1), chance.Pick(delays), longest);
    }

    /// <summary>True if the session ends by a power cut, false if the user closes the game.</summary>
    public bool PowerFails { get; }

    /// <summary>Called when the user has pressed a button that quits the game.</summary>
    public void EndNow() => endsAt = session.Now;

    /// <summary>Called after each frame to check whether the session is over.</summary>
    /// <exception cref="SessionEndedException"/>
    public void ThrowIfOver()
    {
        if (session.Now >= Math.Min(endsAt, latest))
        {
            session.LogAction(PowerFails ? "the power fails" : "closes the game");
            session.World.Web.AwaitAnswers(); // requests that were sent still arrive
            throw new SessionEndedException();
        }
        if (session.Now < earliest || !double.IsPositiveInfinity(endsAt)) return;
        var now = (session.Place, session.World.Web.LatestPost);
        if (before is null)
        {
            before = now;
            if (!lastRequestsArrive) session.Connection.Delay = Never; // requests from now on never arrive
        }
        if (now != before) endsAt = session.Now + delay;
        else if (session.Now > earliest + LongestPause) endsAt = session.Now;
    }
}
