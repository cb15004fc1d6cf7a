using System.Numerics;

namespace Engine;

/// <summary>A number that is drawn anew for each particle.</summary>
public readonly record struct RandomRange(float Low, float High)
{
    public static implicit operator RandomRange(float value) => new(value, value);

    public float Pick(SeededRandom chance) => Low == High ? Low : chance.Range(Low, High);
}

/// <summary>
/// How the particles of one system are emitted, move and look. Lengths are world units, times seconds, angles degrees with 0 to the right
/// and 90 up.
/// </summary>
public sealed class ParticleLayer
{
    public required string Name { get; init; }
    public required Sprite[] Pictures { get; init; }

    /// <summary>Shares of its life at which a particle changes to the next picture; null if each keeps a random one.</summary>
    public float[]? Frames { get; init; }

    public (float Time, int Count)[] Bursts { get; init; } = [];

    /// <summary>Particles emitted per second, the delay before the first one, and for how long they come.</summary>
    public float Rate { get; init; }
    public float Delay { get; init; }
    public float Duration { get; init; } = float.PositiveInfinity;

    /// <summary>Centre of the area where particles start, and half its width and height.</summary>
    public Vector2 StartCenter { get; init; }
    public Vector2 StartHalfSize { get; init; }

    /// <summary>Repeats the start area to the left and right without end, so that it fills the view wherever the camera goes.</summary>
    public bool Endless { get; init; }

    /// <summary>Direction in which particles start, the full angle of the fan around it, and their speed.</summary>
    public float StartDirection { get; init; }
    public float FanAngle { get; init; }
    public RandomRange Speed { get; init; }

    /// <summary>Spreads particles evenly over the fan and the width of the area, instead of at random.</summary>
    public bool IsEven { get; init; }

    /// <summary>Mirrors half of the particles, chosen at random, to the left.</summary>
    public bool IsMirroredRandomly { get; init; }

    /// <summary>How much of the speed is lost: after a second e^-drag of it is left.</summary>
    public float Drag { get; init; }
    public float Gravity { get; init; }

    /// <summary>The share of the speed that is left after hitting the ground, which lies at height 0; null falls through.</summary>
    public float? Bounce { get; init; }

    /// <summary>Largest speed of a swaying from side to side, and its frequency in radians a second.</summary>
    public Vector2 Sway { get; init; }

    /// <summary>True if particles don't follow their source. <see cref="InheritedVelocity"/> is the share of its speed with which they start.</summary>
    public bool StaysBehind { get; init; }
    public float InheritedVelocity { get; init; }

    public RandomRange Life { get; init; } = 1;

    /// <summary>1 is the picture's natural size.</summary>
    public RandomRange Size { get; init; } = 1;

    /// <summary>Size and opacity over a life.</summary>
    public Curve SizeOverLife { get; init; } = Curve.Straight((0, 1));
    public Curve OpacityOverLife { get; init; } = Curve.Straight((0, 1));

    /// <summary>
    /// Range of the random start angle (Turn), and the speeds of spinning in the picture's plane (Spin) and of flipping like falling paper
    /// (Flip).
    /// </summary>
    public float StartAngleRange { get; init; }
    public float SpinSpeed { get; init; }
    public float? FlipSpeed { get; init; }

    /// <summary>Turns the picture along its path. The value is the direction in which the picture was drawn; null leaves it free.</summary>
    public float? DrawnDirection { get; init; }

    /// <summary>Each particle takes one of these.</summary>
    public Color[] Colors { get; init; } = [Color.White];

    /// <summary>The word for colours that the game gives, such as "team"; null where the effect has its own.</summary>
    public string? ColorKey { get; init; }

    /// <summary>Multiplies the colour over a life.</summary>
    public Gradient? ColorOverLife { get; init; }

    /// <summary>Drawn behind the cause of the effect when below 0, in front of it when above.</summary>
    public int Order { get; init; }
}

/// <summary>Something that bursts, smokes or rains: several particle systems that play together. The effects are written in "art/effects".</summary>
public sealed class ParticleEffect
{
    private static readonly Lazy<Dictionary<string, ParticleEffect>> effects = new(() => ParticleEffectReader.Read(Resources.Text("art/effects/effects")!));

    public required string Name { get; init; }
    public required ParticleLayer[] Layers { get; init; }

    /// <summary>Goes on until it is stopped.</summary>
    public bool Loops { get; init; }

    public static IEnumerable<string> Names => effects.Value.Keys;

    public static ParticleEffect Load(string name) =>
        effects.Value.TryGetValue(name, out var effect) ? effect : throw new ArgumentException($"There is no effect \"{name}\".", nameof(name));

    /// <summary>Gives the object the effect's first system, and a child with the layer's name for each further one.</summary>
    /// <param name="order">The order of what causes the effect: layers lie behind and in front of it.</param>
    /// <returns>The first system; it plays and stops the others with it.</returns>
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

    /// <summary>Plays the effect once at a place, on an object that is destroyed afterwards.</summary>
    public ParticleSystem PlayAt(Vector3 position, int order = 0)
    {
        var thing = new SceneObject(Name);
        thing.Transform.Position = position;
        return AddTo(thing, order, system => system.DestroyWhenOver = system.Layer == Layers[0]);
    }
}
