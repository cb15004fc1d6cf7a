namespace FumbleStar;

/// <summary>The way of a thrown ball until it is as low as the hand that threw it.</summary>
/// <param name="Velocity">Units a second.</param>
/// <param name="Angle">Degrees above the ground.</param>
public readonly record struct PlayThrowArrow(float Velocity, float Angle, float Gravity = 9.81f)
{
    private float Radians => Angle * MathF.PI / 180;

    public float MaxDistance => Velocity * Velocity * MathF.Sin(2 * Radians) / Gravity;

    /// <param name="share">Of the way, from 0 to 1.</param>
    public Vector2 PointAt(float share)
    {
        var (x, forward) = (share * MaxDistance, Velocity * MathF.Cos(Radians));
        return new Vector2(x, x * MathF.Tan(Radians) - Gravity * x * x / (2 * forward * forward));
    }
}
