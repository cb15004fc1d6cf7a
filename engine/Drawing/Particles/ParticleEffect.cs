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

    /// <summary>Shares of a particle's life at which its next picture is shown; null if each particle keeps a random picture.</summary>
    public float[]? Frames { get; init; }

    public (float Time, int Count)[] Bursts { get; init; } = [];

    /// <summary>Particles emitted per second, the delay before the first one, and the time during which they are emitted.</summary>
    public float Rate { get; init; }
    public float Delay { get; init; }
    public float Duration { get; init; } = float.PositiveInfinity;

    /// <summary>Centre of the area where particles start, and half its width and height.</summary>
    public Vector2 StartCenter { get; init; }
    public Vector2 StartHalfSize { get; init; }

    /// <summary>Repeats the start area to the left and right without end, so that it fills the view wherever the camera goes.</summary>
    public bool Endless { get; init; }

    /// <summary>Direction in which particles start, the angle of the fan around it from edge to edge, and their speed.</summary>
    public float StartDirection { get; init; }
    public float FanAngle { get; init; }
    public RandomRange Speed { get; init; }

    /// <summary>Spreads particles evenly over the fan and the width of the area, instead of at random.</summary>
    public bool IsEven { get; init; }

    /// <summary>Mirrors every particle horizontally with a probability of 50 %.</summary>
    public bool IsMirroredRandomly { get; init; }

    /// <summary>Air resistance: after a second, e^-Drag of the speed is left.</summary>
    public float Drag { get; init; }
    public float Gravity { get; init; }

    /// <summary>Share of the vertical speed that is left after hitting the ground at height 0; null if there is no ground.</summary>
    public float? Bounce { get; init; }

    /// <summary>Swaying from side to side: X is the largest speed, Y the frequency in radians per second.</summary>
    public Vector2 Sway { get; init; }

    /// <summary>
    /// True if particles don't follow their source. <see cref="InheritedVelocity"/> is the share of its speed with which they start.
    /// </summary>
    public bool StaysBehind { get; init; }
    public float InheritedVelocity { get; init; }

    public RandomRange Life { get; init; } = 1;

    /// <summary>Size of a new particle; 1 is the picture's natural size.</summary>
    public RandomRange Size { get; init; } = 1;

    /// <summary>Factors for size and opacity over the life of a particle, which is 0 to 1.</summary>
    public Curve SizeOverLife { get; init; } = Curve.Straight((0, 1));
    public Curve OpacityOverLife { get; init; } = Curve.Straight((0, 1));

    /// <summary>
    /// Range of the random start angle, and the speeds of rotating on the screen (SpinSpeed) and of flipping over like falling paper
    /// (FlipSpeed).
    /// </summary>
    public float StartAngleRange { get; init; }
    public float SpinSpeed { get; init; }
    public float? FlipSpeed { get; init; }

    /// <summary>
    /// The direction of movement for which the picture was drawn. It is rotated to match the actual one. Null for no such rotation.
    /// </summary>
    public float? DrawnDirection { get; init; }

    /// <summary>Each particle has one of these colours, chosen at random.</summary>
    public Color[] Colors { get; init; } = [Color.White];

    /// <summary>The name by which the game sets the colours, such as "team"; null if the effect has its own.</summary>
    public string? ColorKey { get; init; }

    /// <summary>Multiplied with the colour, over the life of a particle.</summary>
    public Gradient? ColorOverLife { get; init; }

    /// <summary>Sorting order relative to the object that causes the effect: below 0 behind it, above 0 in front of it.</summary>
    public int Order { get; init; }
}

/// <summary>Several particle systems that play together, such as an explosion or rain. They are defined in content/art/effects.</summary>
public sealed class ParticleEffect
{
    private static readonly Lazy<Dictionary<string, ParticleEffect>> effects = new(() => ParticleEffectReader.Read(Resources.Text("art/effects/effects")!));

    public required string Name { get; init; }
    public required ParticleLayer[] Layers { get; init; }

    /// <summary>True if it emits particles until it is stopped.</summary>
    public bool Loops { get; init; }

    public static IEnumerable<string> Names => effects.Value.Keys;

    public static ParticleEffect Load(string name) =>
        effects.Value.TryGetValue(name, out var effect) ? effect : throw new ArgumentException($"There is no effect \"{name}\".", nameof(name));

    /// <summary>Adds the first particle system to the object, and the others to new children, which are named after their layers.</summary>
    /// <param name="order">Sorting order of the object that causes the effect.</param>
    /// <returns>The first particle system. Playing and stopping it does the same to the others.</returns>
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

    /// <summary>Plays the effect once at a position, on a new object that is destroyed afterwards.</summary>
    public ParticleSystem PlayAt(Vector3 position, int order = 0)
    {
        var thing = new SceneObject(Name);
        thing.Transform.Position = position;
        return AddTo(thing, order, system => system.DestroyWhenOver = system.Layer == Layers[0]);
    }
}
