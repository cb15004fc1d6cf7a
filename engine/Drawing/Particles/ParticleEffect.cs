using System.Numerics;

namespace Engine;

/// <summary>A range from which each particle gets a random number.</summary>
public readonly record struct RandomRange(float Low, float High)
{
    public static implicit operator RandomRange(float value) => new(value, value);

    public float Pick(SeededRandom random) => Low == High ? Low : random.Range(Low, High);
}

/// <summary>
/// Defines how the particles of a system are emitted, move and look. Lengths are in world units, times in seconds, angles in degrees with 0
/// to the right and 90 up.
/// </summary>
public sealed class ParticleLayer
{
    public required string Name { get; init; }
    public required Sprite[] Pictures { get; init; }

    /// <summary>
    /// Shares of a particle's life, 0 to 1, at which each picture starts. Null if each particle keeps one random picture.
    /// </summary>
    public float[]? Frames { get; init; }

    public (float Time, int Count)[] Bursts { get; init; } = [];

    /// <summary>Particles emitted per second, besides <see cref="Bursts"/>.</summary>
    public float Rate { get; init; }
    /// <summary>Seconds until particles are emitted at <see cref="Rate"/>.</summary>
    public float Delay { get; init; }
    /// <summary>Seconds during which particles are emitted at <see cref="Rate"/>.</summary>
    public float Duration { get; init; } = float.PositiveInfinity;

    /// <summary>Centre of the area where particles start, relative to the source.</summary>
    public Vector2 StartCenter { get; init; }
    /// <summary>Half the width and height of the area where particles start.</summary>
    public Vector2 StartHalfSize { get; init; }

    /// <summary>True to repeat the start area to the left and right without end, so that particles always fill the view.</summary>
    public bool Endless { get; init; }

    /// <summary>Middle of the range of directions in which particles start, such as 90 for upwards.</summary>
    public float StartDirection { get; init; }
    /// <summary>Width of the range of start directions; 360 for all directions.</summary>
    public float FanAngle { get; init; }
    public RandomRange Speed { get; init; }

    /// <summary>
    /// True to spread the particles of a burst evenly over the start directions and the width of the start area. False to spread them at
    /// random.
    /// </summary>
    public bool IsEven { get; init; }

    /// <summary>True to mirror the start position and velocity of about half of the particles horizontally.</summary>
    public bool IsMirroredRandomly { get; init; }

    /// <summary>Air resistance: after a second, e^-Drag of the speed is left.</summary>
    public float Drag { get; init; }
    public float Gravity { get; init; }

    /// <summary>
    /// Share of the vertical speed that is left after a bounce off the ground; 0 if particles stay where they fall. The ground is at the
    /// height of the source. Null for no ground.
    /// </summary>
    public float? Bounce { get; init; }

    /// <summary>Swaying from side to side: X is the largest speed, Y the frequency in radians per second.</summary>
    public Vector2 Sway { get; init; }

    /// <summary>True if particles don't follow their source.</summary>
    public bool StaysBehind { get; init; }
    /// <summary>Share of the source's velocity that is added to that of a new particle.</summary>
    public float InheritedVelocity { get; init; }

    public RandomRange Life { get; init; } = 1;

    /// <summary>Size of a new particle; 1 is the picture's natural size.</summary>
    public RandomRange Size { get; init; } = 1;

    /// <summary>Factor for the size of a particle, over its age from 0 (emitted) to 1 (end of its life).</summary>
    public Curve SizeOverLife { get; init; } = Curve.Straight((0, 1));
    /// <summary>Factor for the opacity of a particle, over its age from 0 (emitted) to 1 (end of its life).</summary>
    public Curve OpacityOverLife { get; init; } = Curve.Straight((0, 1));

    /// <summary>Width of the range of random start angles: particles start rotated by up to half of it to either side.</summary>
    public float StartAngleRange { get; init; }
    /// <summary>
    /// Highest rotation speed on the screen, in degrees per second. Each particle gets a random speed in either direction.
    /// </summary>
    public float SpinSpeed { get; init; }
    /// <summary>Speed, in degrees per second, at which particles flip over like falling paper; null if they don't.</summary>
    public float? FlipSpeed { get; init; }

    /// <summary>
    /// Direction of movement for which the picture was drawn, in degrees from the right: 90 for a rocket that points up. Particles are
    /// rotated from there to their actual direction. Null if their rotation doesn't depend on their movement.
    /// </summary>
    public float? DrawnDirection { get; init; }

    /// <summary>Each particle has one of these colours, chosen at random.</summary>
    public Color[] Colors { get; init; } = [Color.White];

    /// <summary>Name by which the game sets the colours of this layer, such as "team"; null if the colours are fixed.</summary>
    public string? ColorKey { get; init; }

    /// <summary>Factor for the colour of a particle, over its age from 0 (emitted) to 1 (end of its life); null for none.</summary>
    public Gradient? ColorOverLife { get; init; }

    /// <summary>Sorting order relative to the object that causes the effect: below 0 behind it, above 0 in front of it.</summary>
    public int Order { get; init; }
}

/// <summary>Several particle systems that play together, such as an explosion or rain. They are defined in content/art/effects.</summary>
public sealed class ParticleEffect
{
    private static readonly Lazy<Dictionary<string, ParticleEffect>> effects =
        new(() => ParticleEffectReader.Read(Resources.Text("art/effects/effects")!));

    public required string Name { get; init; }
    public required ParticleLayer[] Layers { get; init; }

    /// <summary>True if the effect plays until it is stopped.</summary>
    public bool Loops { get; init; }

    public static IEnumerable<string> Names => effects.Value.Keys;

    public static ParticleEffect Load(string name) =>
        effects.Value.TryGetValue(name, out var effect)
            ? effect
            : throw new ArgumentException($"There is no effect \"{name}\".", nameof(name));

    /// <summary>Adds the first particle system to the object, and the others to new children, which are named after their layers.</summary>
    /// <param name="order">Sorting order of the object that causes the effect.</param>
    /// <returns>The first particle system. Its Play and Stop methods control the others as well.</returns>
    public ParticleSystem AddTo(SceneObject thing, int order = 0, Action<ParticleSystem>? setup = null)
    {
        foreach (var layer in Layers.Skip(1)) Add(new SceneObject(layer.Name, thing.Transform), layer);
        return Add(thing, Layers[0]);

        ParticleSystem Add(SceneObject carrier, ParticleLayer layer) => carrier.AddComponent<ParticleSystem>(system =>
        {
            system.Layer = layer;
            system.Loops = Loops;
            system.SortingOrder = order + layer.Order;
            setup?.Invoke(system);
        });
    }

    /// <summary>Plays the effect at a position, on a new object that is destroyed when it ends.</summary>
    public ParticleSystem PlayAt(Vector3 position, int order = 0)
    {
        var thing = new SceneObject(Name);
        thing.Transform.Position = position;
        return AddTo(thing, order, system => system.DestroyWhenOver = system.Layer == Layers[0]);
    }
}
