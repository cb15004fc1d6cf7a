namespace FumbleStar;

/// <summary>
/// Actions of three characters, depending on who has the ball and where the ball is. A <see cref="TrainingPartner"/> performs them.
/// </summary>
public sealed class TeamBehavior
{
    public PlayerStateBehavior player1StateActions = new(), player2StateActions = new(), player3StateActions = new();
    public bool dynamicRoles; // true: player 1 is the one nearest to the team's own end; false: players keep their numbers
}

/// <summary>
/// Actions of one character in nine cases. They depend on who has the ball: the character's team, the opponents or neither. They also
/// depend on whether the ball is near the team's own end, in the middle or near the opponents' end.
/// </summary>
public sealed class PlayerStateBehavior
{
    public StateBehavior TeamPossessionDefendZone = new(), TeamPossessionMidfield = new(), TeamPossessionAttackZone = new();
    public StateBehavior EnemyPossessionDefendZone = new(), EnemyPossessionMidfield = new(), EnemyPossessionAttackZone = new();
    public StateBehavior BallLooseDefendZone = new(), BallLooseMidfield = new(), BallLooseAttackZone = new();

    /// <summary>Returns actions that don't depend on where the ball is.</summary>
    public static PlayerStateBehavior Everywhere(StateBehavior teamPossession, StateBehavior enemyPossession, StateBehavior ballLoose) =>
        new()
        {
            TeamPossessionDefendZone = teamPossession,
            TeamPossessionMidfield = teamPossession,
            TeamPossessionAttackZone = teamPossession,
            EnemyPossessionDefendZone = enemyPossession,
            EnemyPossessionMidfield = enemyPossession,
            EnemyPossessionAttackZone = enemyPossession,
            BallLooseDefendZone = ballLoose,
            BallLooseMidfield = ballLoose,
            BallLooseAttackZone = ballLoose,
        };
}

public sealed class StateBehavior
{
    public enum Action { DefendPosition = 0, ChaseBall = 1, ChaseEnemy = 2, AttemptPass = 3, ChaseSpace = 4 }

    public float targetPosition, tolerance; // place along the field for team 1, and how far the character may stray from it
    public Action action;
    public bool alwaysFaceBall;
}
