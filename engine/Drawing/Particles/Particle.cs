using System.Numerics;

namespace Engine;

/// <summary>A particle. Its random values are chosen when it is emitted.</summary>
internal struct Particle
{
    public float Age;
    public float Life;

    /// <summary>Position of the source when the particle was detached from it; null for a particle that follows its source.</summary>
    public Vector3? Origin;
    public Vector2 Position;
    public Vector2 Velocity;
    public float Size;

    /// <summary>Rotation in degrees.</summary>
    public float Angle;
    /// <summary>Rotation speed in degrees per second.</summary>
    public float Spin;

    /// <summary>Phase of the particle's swaying and flipping at the start, in radians.</summary>
    public float Phase;

    /// <summary>Random number from 0 to 1 that decides which picture the particle has.</summary>
    public float PictureChoice;
    /// <summary>Random number from 0 to 1 that decides which colour the particle has.</summary>
    public float ColorChoice;

    public void Move(ParticleLayer layer, float seconds)
    {
        Age += seconds;
        Velocity *= MathF.Exp(-layer.Drag * seconds);
        Velocity.Y -= layer.Gravity * seconds;
        Position += Velocity * seconds;
        if (layer.Sway.X != 0) Position.X += layer.Sway.X * MathF.Sin(Phase + layer.Sway.Y * Age) * seconds;
        Angle += Spin * seconds;
        if (layer.Bounce is not { } bounce || Position.Y >= 0 || Velocity.Y >= 0) return;
        // A bounce halves the horizontal speed. Particles that don't bounce stay where they fell.
        Position.Y = 0;
        Velocity = bounce > 0 ? new Vector2(Velocity.X / 2, -Velocity.Y * bounce) : Vector2.Zero;
        Spin *= bounce > 0 ? 0.4f : 0;
    }
}
