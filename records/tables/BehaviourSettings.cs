namespace FumbleStar;

/// <summary>
/// Skill of the computer's characters at one difficulty level. A behaviour tree reads a value by declaring a variable of the same name.
/// Chances are 0 to 1, times are in seconds, distances in field units.
/// </summary>
public sealed class BehaviourSettings : IVersioned
{
    public int Id;
    public int DifficultyLevel;
    public string ShortCode = "";
    public long Timestamp;

    // Least and greatest reaction time before an action, in seconds.
    public float MinCPUWait = 0.1f, MaxCPUWait = 0.2f;

    // Chance of a well-aimed kick-off, and greatest errors of its angle and power, as shares of their ranges. Other kick-offs are random.
    public float PerfectKickoffChance, PerfectKickoffVariation, PerfectKickoffPowerVariation;

    // A ball carrier may evade opponents who are nearer than EvadeDistance plus a random part of EvadeRangeVariation. EvadeChance is the
    // chance of a jump or a throw. Trees also use EvadeRangeVariation as the longest reaction time before some actions, in seconds.
    public float EvadeDistance = 3, EvadeChance = 1, EvadeRangeVariation = 0.2f;
    public float EvadeCheckTimeMin = 0.3f, EvadeCheckTimeMax = 0.8f;                     // least and greatest pause between two evasions
    public float EvadeJumpChance = 0.75f, EvadeJumpMaxDelay = 0.1f;                      // chance to jump over the opponent; longest delay
    public float EvadeThrowTeammateChance = 0.6f, EvadeThrowSpaceChance = 0.2f;          // chances to throw to a teammate, or into space

    // Chances that a carrier considers a throw when an opponent comes near. The second one is an extra chance near the opponents' end zone.
    public float EvadeThrowInEnemyHalfChance = 1, EvadeThrowInDangerRangeChance = 0.5f;
    public float EvadeFlipChance = 0.6f;                                                 // chance of a somersault during a jump

    // In its own half, a carrier steps aside only within this distance of the middle of the field. The opponents' half has no limit.
    public float StartEvadingAtDistance = 10;

    // Each step aside lasts half of a random time between MinMinEvadeTimePerEvade and MaxMinEvadeTimePerEvade. In every EvadeTimePeriod, a
    // carrier evades at most MaxEvadesPerPeriod times, and steps aside for at most MaxEvadeTimePerPeriod.
    public float MinMinEvadeTimePerEvade = 0.05f, MaxMinEvadeTimePerEvade = 0.4f, MaxEvadeTimePerPeriod = 1.4f;
    public int MaxEvadesPerPeriod = 5;
    public float EvadeTimePeriod = 6;

    // Chance to jump over an opponent on the way to the ball, and greatest distances to that opponent and to the ball.
    public float ChaseEvadeJumpChance = 0.6f, ChaseEvadeJumpDistanceToEnemy = 2, ChaseEvadeJumpDistanceToBall = 6;

    // Each character gets a random chance of somersaults between these limits.
    public float FlipChanceMin = 0.1f, FlipChanceMax = 0.6f;
    public float FlipTimeMaximumVariation = 0.1f;

    // Chance to jump for a high ball, and the height above which a ball counts as high.
    public float JumpCollectChance = 0.8f, JumpCollectHeight = 1.5f;
    public float JumpY = 2, JumpX = 1.4f, JumpToYTime = 0.8f, JumpCatchAccuracy = 1;

    // Chances that a carrier throws, kicks, and throws during a jump. No tree uses KickChance.
    public float ThrowChance = 1, KickChance = 1, JumpThrowChance = 1;
    public float MinPassDistance = 8;
    public float ThrowChargeTimeMin = 1, ThrowChargeTimeMax = 1.5f;
    public bool AccuratePassing;
    public float MaxLongPassChargeTime = 4, MinDistanceToGoalForLongPass = 8;

    // While aiming a long pass: chance to step aside from an opponent, and the greatest distance to that opponent. If an opponent is nearer
    // than that, a carrier doesn't stop to look for a pass.
    public float ChargingPassEvadeChance = 0.8f, ChargingPassEvadeDistance = 4;

    // While aiming a long pass, the carrier throws at once if an opponent is nearer than ChargingPassForceReleaseDistance, or if the ball
    // would land within ChargingPassTargetRange of the receiver.
    public float ChargingPassForceReleaseDistance = 2, ChargingPassTargetRange = 1.5f;

    public float InterceptPassChance = 1;
    public float ThrowPowerMin, ThrowPowerMax; // 0 for the weakest throw, 1 for the strongest

    // Chance to jump at a ball carrier who jumps.
    public float JumpTackleChance = 1;
    public float TackleOffBallChance;
    public float JumpTackleMinTime = 0.2f, JumpTackleMaxTime = 0.4f;
    public float TackleDistanceTowards = 3.4f, TackleDistanceAway = 4.3f; // tackle distance for carriers who approach, and for all others

    // Chance to shadow a ball carrier before the tackle.
    public float TrackPlayerChance = 0.5f;
    public float TrackPlayerMinTime = 0.23f, TrackPlayerMaxTime = 1.8f;
    public int MinMaxTracksBeforeTackle, MaxMaxTracksBeforeTackle;

    // A character may stay near its own end zone while the ball is at the other end: chance, longest time in seconds, and least and
    // greatest distance to that end zone.
    public float HangBackChance, MaximumHangBackTime = 12, MinHangBackXPosition = 5, MaxHangBackXPosition = 10;

    // Least seconds between a team's tackles, between its jumps over opponents (a random time), and between changes of its roles.
    public float MinTimeBetweenTackles = 0.5f;
    public float MinMinTimeBetweenEvadeJumps = 0.7f, MaxMinTimeBetweenEvadeJumps = 1.5f;
    public float TimeBetweenChasingPlayerChanges = 0.8f;

    // MarkingDistance: distance that a character keeps from the opponent whom it marks.
    // DefencePositionRange: the area that defenders guard moves or grows with the ball's position, by this distance at most.
    public float MarkingDistance = 1.5f, DefencePositionRange = 7;
    public float EnemyDistToEndZoneToSwitchMarking = 5;

    // Points added to each stat of the computer's characters.
    public int SpeedModifier, StrengthModifier, AgilityModifier, ControlModifier, StaminaModifier;
    public float StandUpTimeReduction; // seconds by which the computer's characters get up earlier

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}
