namespace FumbleStar;

/// <summary>
/// Skill of a <see cref="TrainingPartner"/>. Chances are percentages, distances field units. The game doesn't read fields marked as unused.
/// </summary>
public sealed class AISettings
{
    public float updateRate = 0.5f;                           // seconds between two decisions
    public float autoRunTargetDistAllowance = 0.5f;           // how near counts as being at the ball, or at a place for a pass
    public float goToZoneDistanceAllowance = 0.5f;            // the same for the character's own place
    public float minWait = 0.1f, maxWait = 0.5f;              // reaction time in seconds before a throw or tackle
    public int randomJumpChance;                              // for joy, at each decision
    public float EvadeRange;                                  // unused: how near an opponent may come before a carrier jumps
    public int randomThrowChance;                             // unused: to aim in place of a quick throw
    public float chargeThrowSecondMin, chargeThrowSecondMax;  // unused: seconds of aiming
    public float throwPowerMin, throwPowerMax;                // unused: power of an aimed throw
    public int tackleChance;                                  // at each opportunity
    public float minVelocityForTackle = 1;                    // slower carriers aren't tackled
    public float towardsTackleRange = 1, awayTackleRange = 1; // greatest distance to a carrier who approaches, and to one who runs away
    public float minTackleRange = 0.3f;                       // distance to a carrier at which the character stops running
    public float dontTackleDistance = 8;                      // unused: distance from which on a carrier is ignored
}
