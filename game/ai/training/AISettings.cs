namespace FumbleStar;

/// <summary>How somebody plays who follows no tree but a page of the book. Chances are so many in a hundred, distances units of the field.</summary>
public sealed class AISettings
{
    public float updateRate = 0.5f;                // seconds between two looks at what goes on
    public float autoRunTargetDistAllowance = 0.5f; // how near the ball, or a place for a pass, is near enough
    public float goToZoneDistanceAllowance = 0.5f;  // and how near his own place
    public float minWait = 0.1f, maxWait = 0.5f;    // seconds that he thinks before he throws or tackles
    public int randomJumpChance;                    // for joy, at each look
    public float EvadeRange;                        // jumps over whoever comes nearer, with the ball
    public int randomThrowChance;                   // takes aim in place of a quick throw,
    public float chargeThrowSecondMin, chargeThrowSecondMax; // for so many seconds
    public float throwPowerMin, throwPowerMax;
    public int tackleChance;                        // at each look
    public float minVelocityForTackle = 1;          // nobody dives at who only stands there
    public float towardsTackleRange = 1, awayTackleRange = 1; // from how far, at one who comes and one who runs away
    public float minTackleRange = 0.3f;
    public float dontTackleDistance = 8;
}
