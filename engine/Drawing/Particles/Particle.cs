using System.Numerics;

namespace Engine;

/// <summary>One of the many. Its dice are thrown once, at its birth.</summary>
internal struct Particle
{
    public float Age;
    public float Life;

    /// <summary>The source's place from which it counts, once it no longer follows the source.</summary>
    public Vector3? Origin;
    public Vector2 Position;
    public Vector2 Velocity;
    public float Size;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Turn;
    public float Spin;

    /// <summary>Where its swaying and flipping begin, in radians.</summary>
    public float Phase;

    /// <summary>0 to 1, for the picture and the colour that it keeps.</summary>
    public float PictureDie;
    public float ColorDie;

    public void Move(ParticleLayer layer, float seconds)
    {
        Age += seconds;
        Velocity *= MathF.Exp(-layer.Drag * seconds);
        Velocity.Y -= layer.Gravity * seconds;
        Position += Velocity * seconds;
        if (layer.Sway.X != 0) Position.X += layer.Sway.X * MathF.Sin(Phase + layer.Sway.Y * Age) * seconds;
        Turn += Spin * seconds;
        if (layer.Bounce is not { } bounce || Position.Y >= 0 || Velocity.Y >= 0) return;
        // On the ground it rolls on more slowly; what does not jump stays where it fell.
        Position.Y = 0;
        Velocity = bounce > 0 ? new Vector2(Velocity.X / 2, -Velocity.Y * bounce) : Vector2.Zero;
        Spin *= bounce > 0 ? 0.4f : 0;
    }
}
