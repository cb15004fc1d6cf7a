namespace Tools;

/// <summary>Records how long each team attacks, how it loses the ball, and how long and why the ball is loose.</summary>
internal sealed class BallRecorder(LevelController match, MatchMetrics metrics)
{
    private enum LooseCause { Kick, AfterKick, Pass, AfterPass, AfterTackle, Other }

    private Ball? ball;
    private LooseCause looseCause; // why the ball is loose
    private PlayerController? carrier;
    private TeamMetrics? attackers;
    private double attackBegan, lastHeld;

    /// <summary>
    /// Called when a player drops the ball after a hit. The ball then counts as lost in a tackle, even if the player had begun to throw.
    /// </summary>
    public void Drop() => looseCause = LooseCause.AfterTackle;

    /// <summary>Ends the record of the current attack. Called while play is stopped, as the next attack begins with a kick-off.</summary>
    public void Pause()
    {
        EndAttack();
        (ball, carrier, looseCause) = (null, null, LooseCause.Kick);
    }

    /// <summary>Records a frame of play.</summary>
    public void RecordFrame(float seconds)
    {
        if (match.ball is not { } present) return;
        if (ball is not null && present != ball) looseCause = LooseCause.Other; // the match has replaced a lost ball
        ball = present;
        if (ball.Owner is { } owner) RecordCarrier(owner);
        else RecordLooseBall(seconds);
        carrier = ball.Owner;
    }

    private void RecordCarrier(PlayerController owner)
    {
        var team = owner.isPlayer1 ? metrics.home : metrics.away;
        if (owner != carrier) team.carries++;
        lastHeld = match.World.Clock.Time;
        if (team != attackers)
        {
            if (attackers is not null) MetricOf(attackers.lost)++;
            EndAttack();
            (attackers, attackBegan) = (team, lastHeld);
            team.attacks++;
        }
        looseCause = LooseCause.Other;
    }

    private void EndAttack()
    {
        if (attackers is not null) attackers.attackSeconds += lastHeld - attackBegan;
        attackers = null;
    }

    private void RecordLooseBall(float seconds)
    {
        looseCause = ball!.inKick ? LooseCause.Kick
            : ball.inThrow && looseCause != LooseCause.AfterTackle ? LooseCause.Pass
            : looseCause switch { LooseCause.Kick => LooseCause.AfterKick, LooseCause.Pass => LooseCause.AfterPass, _ => looseCause };
        MetricOf(metrics.loose) += seconds;
    }

    private ref double MetricOf(LooseBallMetrics whole)
    {
        switch (looseCause)
        {
            case LooseCause.Kick: return ref whole.kick;
            case LooseCause.AfterKick: return ref whole.afterKick;
            case LooseCause.Pass: return ref whole.pass;
            case LooseCause.AfterPass: return ref whole.afterPass;
            case LooseCause.AfterTackle: return ref whole.afterTackle;
            default: return ref whole.other;
        }
    }
}
