namespace FumbleStar;

/// <summary>
/// Skill of the computer's characters at one difficulty level. Behaviour trees read the values that they declare as variables. Values that
/// neither a tree nor the code reads have no effect. Chances are 0 to 1, times seconds, distances field units.
/// </summary>
public sealed class BehaviourSettings : IVersioned
{
    public int Id;
    public int DifficultyLevel;
    public string ShortCode = "";
    public long Timestamp;

    // Least and greatest reaction time before an action, in seconds.
    public float MinCPUWait = 0.1f, MaxCPUWait = 0.2f;

    // Chance of a perfect kick-off, and greatest errors of other kick-offs in angle and power.
    public float PerfectKickoffChance, PerfectKickoffVariation, PerfectKickoffPowerVariation;

    // How a ball carrier evades an opponent. Trees also use EvadeRangeVariation as the longest reaction time before some actions, in
    // seconds.
    public float EvadeDistance = 3, EvadeChance = 1, EvadeRangeVariation = 0.2f;         // greatest distance, chance, random extra distance
    public float EvadeCheckTimeMin = 0.3f, EvadeCheckTimeMax = 0.8f;                     // least and greatest seconds between two decisions
    public float EvadeJumpChance = 0.75f, EvadeJumpMaxDelay = 0.1f;                      // chance of a jump over opponents, greatest delay
    public float EvadeThrowTeammateChance = 0.6f, EvadeThrowSpaceChance = 0.2f;          // chances to throw to a teammate, or into space

    // Chances that a carrier considers a throw when an opponent comes near: anywhere on the field, and near the opponents' end zone.
    public float EvadeThrowInEnemyHalfChance = 1, EvadeThrowInDangerRangeChance = 0.5f;
    public float EvadeFlipChance = 0.6f;                                                 // chance of a somersault during a jump

    // A carrier steps aside only in the opponents' half, and in its own half within this distance of the middle of the field.
    public float StartEvadingAtDistance = 10;

    // A carrier steps aside for a random time, from half of MinMinEvadeTimePerEvade to half of MaxMinEvadeTimePerEvade. All steps within
    // EvadeTimePeriod together last at most MaxEvadeTimePerPeriod.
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

    // While aiming a long pass: chance to step aside from an opponent, and the greatest distance to that opponent.
    public float ChargingPassEvadeChance = 0.8f, ChargingPassEvadeDistance = 4;

    // While aiming a long pass: distance to an opponent below which the carrier throws at once, and greatest distance from the landing
    // place to the receiver.
    public float ChargingPassForceReleaseDistance = 2, ChargingPassTargetRange = 1.5f;

    public float InterceptPassChance = 1;
    public float ThrowPowerMin, ThrowPowerMax; // 0 for the weakest throw, 1 for the strongest

    // Chance to jump at a ball carrier who jumps.
    public float JumpTackleChance = 1;
    public float TackleOffBallChance;
    public float JumpTackleMinTime = 0.2f, JumpTackleMaxTime = 0.4f;
    public float TackleDistanceTowards = 3.4f, TackleDistanceAway = 4.3f; // range of tackles: of an approaching carrier, and of any other

    // Chance to shadow a ball carrier before the tackle.
    public float TrackPlayerChance = 0.5f;
    public float TrackPlayerMinTime = 0.23f, TrackPlayerMaxTime = 1.8f;
    public int MinMaxTracksBeforeTackle, MaxMaxTracksBeforeTackle;

    // A character may stay near its own end zone while the ball is at the other end: chance, longest time in seconds, and least and
    // greatest distance to that end zone.
    public float HangBackChance, MaximumHangBackTime = 12, MinHangBackXPosition = 5, MaxHangBackXPosition = 10;

    // Cooldowns of a whole team, in seconds: after a tackle, after a jump over an opponent (a random time), and after the roles were
    // assigned.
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
