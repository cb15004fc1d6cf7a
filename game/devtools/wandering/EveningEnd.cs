namespace FumbleStar;

/// <summary>Thrown to end the session, whatever the simulated user is doing.</summary>
internal sealed class EveningIsOver : Exception;

/// <summary>
/// Ends a session: the user closes the game, or the power fails. Both can happen at any time, but mostly do just after something has begun:
/// a request, a popup, a pack, a result, another scene.
/// </summary>
internal sealed class EveningEnd
{
    private const double Patience = 20, Never = 1e9; // seconds

    private static readonly double[] delays = [0, 0, 1 / 30.0, 0.1, 0.3, 1, 3]; // seconds after something has begun

    private readonly WanderedGame game;
    private readonly double earliest, delay, latest;
    private readonly bool lastRequestsArrive;
    private double endsAt = double.PositiveInfinity;
    private (string Place, WebCall? Asked)? before;

    /// <param name="longest">Seconds after which the session ends in any case.</param>
    public EveningEnd(WanderedGame game, Temper temper, double longest)
    {
        var chance = game.Random;
        this.game = game;
        PowerFails = chance.NextBool(temper.Outages);
        lastRequestsArrive = chance.NextBool(0.5f);
        (earliest, delay, latest) = (temper.Endurance * chance.Range(0.2f, 1), chance.Pick(delays), longest);
    }

    /// <summary>True if the session ends by a power cut, false if the user closes the game.</summary>
    public bool PowerFails { get; }

    /// <summary>Called when the user has pressed a button that quits the game.</summary>
    public void Come() => endsAt = game.Now;

    /// <summary>Called after each frame to check whether the session is over.</summary>
    /// <exception cref="EveningIsOver"/>
    public void Follow()
    {
        if (game.Now >= Math.Min(endsAt, latest))
        {
            game.Note(PowerFails ? "the power fails" : "closes the game");
            game.World.Web.AwaitAnswers(); // requests that were sent still arrive
            throw new EveningIsOver();
        }
        if (game.Now < earliest || !double.IsPositiveInfinity(endsAt)) return;
        var now = (game.Place, game.World.Web.LatestPost);
        if (before is null)
        {
            before = now;
            if (!lastRequestsArrive) game.Line.Delay = Never; // requests from now on never arrive
        }
        if (now != before) endsAt = game.Now + delay;
        else if (game.Now > earliest + Patience) endsAt = game.Now;
    }
}
