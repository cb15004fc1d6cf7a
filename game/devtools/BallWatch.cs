namespace FumbleStar;

/// <summary>Follows the ball, and counts how long each team attacks, how it loses the ball, and what a loose ball does.</summary>
internal sealed class BallWatch(LevelController match, MatchFigures figures)
{
    private enum Course { Kick, AfterKick, Pass, AfterPass, AfterTackle, Other }

    private Ball? ball;
    private Course course; // what the ball has done since it came loose
    private PlayerController? carrier;
    private TeamFigures? attackers;
    private double attackBegan, lastHeld;

    /// <summary>Called when a carrier drops the ball after a hit. This counts as lost in a tackle, even if a throw had begun.</summary>
    public void Drop() => course = Course.AfterTackle;

    /// <summary>Called while play is stopped. Ends the attack; play goes on with a kick-off.</summary>
    public void Pause()
    {
        EndAttack();
        (ball, carrier, course) = (null, null, Course.Kick);
    }

    /// <summary>Records a frame of play.</summary>
    public void Follow(float seconds)
    {
        if (match.ball is not { } present) return;
        if (ball is not null && present != ball) course = Course.Other; // the match has replaced a lost ball
        ball = present;
        if (ball.Owner is { } owner) FollowCarrier(owner);
        else FollowCourse(seconds);
        carrier = ball.Owner;
    }

    private void FollowCarrier(PlayerController owner)
    {
        var team = owner.isPlayer1 ? figures.home : figures.away;
        if (owner != carrier) team.carries++;
        lastHeld = match.World.Clock.Time;
        if (team != attackers)
        {
            if (attackers is not null) FigureOf(attackers.lost)++;
            EndAttack();
            (attackers, attackBegan) = (team, lastHeld);
            team.attacks++;
        }
        course = Course.Other;
    }

    private void EndAttack()
    {
        if (attackers is not null) attackers.attackSeconds += lastHeld - attackBegan;
        attackers = null;
    }

    private void FollowCourse(float seconds)
    {
        course = ball!.inKick ? Course.Kick
            : ball.inThrow && course != Course.AfterTackle ? Course.Pass
            : course switch { Course.Kick => Course.AfterKick, Course.Pass => Course.AfterPass, _ => course };
        FigureOf(figures.loose) += seconds;
    }

    private ref double FigureOf(LooseFigures whole)
    {
        switch (course)
        {
            case Course.Kick: return ref whole.kick;
            case Course.AfterKick: return ref whole.afterKick;
            case Course.Pass: return ref whole.pass;
            case Course.AfterPass: return ref whole.afterPass;
            case Course.AfterTackle: return ref whole.afterTackle;
            default: return ref whole.other;
        }
    }
}
