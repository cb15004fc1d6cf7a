using System.Numerics;

namespace Engine;

/// <summary>A number that is drawn anew for each particle.</summary>
public readonly record struct Between(float Low, float High)
{
    public static implicit operator Between(float value) => new(value, value);

    public float Pick(Chance chance) => Low == High ? Low : chance.Range(Low, High);
}

/// <summary>
/// How the particles of one system are born, move and look. Lengths are world units, times seconds, angles degrees
/// with 0 to the right and 90 up.
/// </summary>
public sealed class ParticleLayer
{
    public required string Name { get; init; }
    public required Sprite[] Pictures { get; init; }

    /// <summary>The shares of a life at which the pictures follow each other; null: each particle keeps one by chance.</summary>
    public float[]? Frames { get; init; }

    public (float Time, int Count)[] Bursts { get; init; } = [];

    /// <summary>Births a second, from when on and for how long.</summary>
    public float Rate { get; init; }
    public float Delay { get; init; }
    public float Duration { get; init; } = float.PositiveInfinity;

    /// <summary>The middle of the birthplace, and half its width and height.</summary>
    public Vector2 At { get; init; }
    public Vector2 Around { get; init; }

    /// <summary>Everything is drawn again beside itself, birthplace by birthplace, so that it has no end wherever the camera goes.</summary>
    public bool Endless { get; init; }

    /// <summary>Direction of the start, the whole fan about it, and the speed.</summary>
    public float Aim { get; init; }
    public float Spread { get; init; }
    public Between Speed { get; init; }

    /// <summary>The fan and the birthplace are filled evenly instead of by chance.</summary>
    public bool Even { get; init; }

    /// <summary>Half of them go to the left.</summary>
    public bool BothSides { get; init; }

    /// <summary>How much of the speed is lost: after a second e^-drag of it is left.</summary>
    public float Drag { get; init; }
    public float Gravity { get; init; }

    /// <summary>The share of the speed that is left after hitting the ground, which lies at height 0; null falls through.</summary>
    public float? Bounce { get; init; }

    /// <summary>Speed to and fro, and its beat in radians a second.</summary>
    public Vector2 Sway { get; init; }

    /// <summary>Particles stay behind where their source flies on, and take this share of its speed along.</summary>
    public bool Stays { get; init; }
    public float Pull { get; init; }

    public Between Life { get; init; } = 1;

    /// <summary>1 is the picture's natural size.</summary>
    public Between Size { get; init; } = 1;

    /// <summary>Size and opacity over a life.</summary>
    public Curve Grow { get; init; } = Curve.Straight((0, 1));
    public Curve Fade { get; init; } = Curve.Straight((0, 1));

    /// <summary>The start angle lies within Turn; Spin and Flip are turned a second, in the picture's plane and like falling paper.</summary>
    public float Turn { get; init; }
    public float Spin { get; init; }
    public float? Flip { get; init; }

    /// <summary>Points along its path, turned by this angle.</summary>
    public float? Align { get; init; }

    /// <summary>Each particle takes one of these.</summary>
    public Color[] Colors { get; init; } = [Color.White];

    /// <summary>The word for colours that the game gives, such as "team"; null where the effect has its own.</summary>
    public string? Dye { get; init; }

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

    /// <summary>Plays the effect once at a place; it leaves nothing behind.</summary>
    public ParticleSystem PlayAt(Vector3 position, int order = 0)
    {
        var thing = new SceneObject(Name);
        thing.Transform.Position = position;
        return AddTo(thing, order, system => system.DestroyWhenOver = system.Layer == Layers[0]);
    }
}
