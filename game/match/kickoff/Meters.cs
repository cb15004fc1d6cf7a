namespace FumbleStar;

/// <summary>Angle of the kick meter's arrow. While the user aims, the arrow swings between two limits.</summary>
public sealed class LinearAngleMeter
{
    public float chargeRate = 50; // degrees a second
    public float minAngle, maxAngle = 60;
    public bool charging;

    public float angle { get; internal set; }

    public void Initialize() => (angle, chargeRate, charging) = (minAngle, MathF.Abs(chargeRate), false);

    public void Step(float seconds)
    {
        if (charging) (angle, chargeRate) = Swing.Step(angle, chargeRate, minAngle, maxAngle, seconds);
    }
}

/// <summary>Filled share of the kick meter's arrow. While the user sets the power, the arrow fills and empties.</summary>
public sealed class LinearFillMeter
{
    public float chargeRate = 1; // share of the bar that fills per second
    public float minFill, maxFill = 1;
    public bool charging;

    public float fill { get; private set; }

    public void Initialize() => (fill, chargeRate, charging) = (minFill, MathF.Abs(chargeRate), false);

    public void Step(float seconds)
    {
        if (charging) (fill, chargeRate) = Swing.Step(fill, chargeRate, minFill, maxFill, seconds);
    }
}

internal static class Swing
{
    /// <summary>
    /// Moves a value back and forth between two bounds. The rate changes its sign at each bound. The value doesn't stop there for a frame,
    /// as it would then be easier to stop it there with long frames.
    /// </summary>
    public static (float Value, float Rate) Step(float value, float rate, float low, float high, float seconds)
    {
        value += rate * seconds;
        if (value >= high) (value, rate) = (2 * high - value, -MathF.Abs(rate));
        else if (value <= low) (value, rate) = (2 * low - value, MathF.Abs(rate));
        return (Math.Clamp(value, low, high), rate);
    }
}
