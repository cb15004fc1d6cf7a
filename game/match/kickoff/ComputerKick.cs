namespace FumbleStar;

/// <summary>
/// Aims kick-offs for the computer by two taps. In a good kick, the taps are close to the best angle and power. Their error depends on the
/// difficulty level. In other kicks, the taps come at random moments.
/// </summary>
internal sealed class ComputerKick(KickMeter meter)
{
    private const float PerfectAngle = 46, AngleTolerance = 1;
    private const float PerfectPower = 1, PowerTolerance = 0.01f;

    // Least and most seconds of random delays. WatchDelay is before the first tap of a good kick, RandomTapDelay before each random tap.
    private static readonly Vector2 WatchDelay = new(0.4f, 0.8f), RandomTapDelay = new(0.5f, 2);

    private SeededRandom GameRandom => meter.World.GameRandom;

    public IEnumerator<Wait> TapTwice()
    {
        var match = LevelController.instance!;
        var skill = match.BehaviourSettingsAt(match.enemyDifficultyLevel) ?? new BehaviourSettings();
        meter.perfectAIKickoff |= GameRandom.NextBool(skill.PerfectKickoffChance);
        return meter.perfectAIKickoff ? TapWell(skill) : TapAtRandom();
    }

    private IEnumerator<Wait> TapWell(BehaviourSettings skill)
    {
        yield return Wait.Seconds(GameRandom.Range(WatchDelay));
        var (angles, powers) = (meter.angleMeter, meter.powerMeter);
        var variation = skill.PerfectKickoffVariation * (angles.maxAngle - angles.minAngle);
        var angle = Math.Clamp(PerfectAngle + GameRandom.Range(-variation, variation), angles.minAngle, angles.maxAngle);
        var rising = angles.angle < angle;
        while (MathF.Abs(angles.angle - angle) > AngleTolerance && !IsPassed()) yield return Wait.PhysicsStep;
        meter.SetValue();

        var power = Math.Clamp(PerfectPower - GameRandom.Range(0, skill.PerfectKickoffPowerVariation), powers.minFill, powers.maxFill);
        // The arrow may begin to empty before a frame in which it is full.
        while (powers.fill < power - PowerTolerance && powers.chargeRate > 0) yield return Wait.NextFrame;
        meter.SetValue();
        meter.perfectAIKickoff = false;

        // At a low frame rate, the arrow jumps over the wanted angle, or turns back shortly before it.
        bool IsPassed() => rising ? angles.angle >= angle || angles.chargeRate < 0 : angles.angle <= angle;
    }

    private IEnumerator<Wait> TapAtRandom()
    {
        for (var tap = 0; tap < 2; tap++)
        {
            yield return Wait.Seconds(GameRandom.Range(RandomTapDelay));
            meter.SetValue();
        }
    }
}
