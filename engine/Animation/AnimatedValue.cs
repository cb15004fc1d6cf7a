using System.Numerics;

namespace Engine;

/// <summary>A number in the scene that clips move.</summary>
internal abstract class AnimatedValue(bool isAngle)
{
    /// <summary>Whether the way from one value to another may lead round the circle.</summary>
    public readonly bool IsAngle = isAngle;

    /// <summary>What a clip would say to leave the thing as the game put it.</summary>
    public abstract float Neutral { get; }

    /// <summary>What a clip would say to leave the thing exactly as it is now.</summary>
    public virtual float Found => Neutral;

    public abstract void Set(float value);
}

/// <summary>How a bone is turned. Nobody else has a say in it while an animator runs.</summary>
internal sealed class BoneAngle(Transform bone) : AnimatedValue(isAngle: true)
{
    public override float Neutral => 0;
    public override float Found => -bone.LocalEulerAngles.Z;
    public override void Set(float value) => bone.LocalRotation = Angles.InPlane(-value);
}

/// <summary>How far a bone is from its place in the skeleton. It comes back there from wherever a fall has left it.</summary>
internal sealed class BonePlace(Puppet puppet, Transform bone, bool up) : AnimatedValue(isAngle: false)
{
    public override float Neutral => 0;
    public override float Found => (Along(bone.LocalPosition) - Along(puppet.PlaceOf(bone))) / puppet.ClipUnit;

    public override void Set(float value)
    {
        var place = Along(puppet.PlaceOf(bone)) + value * puppet.ClipUnit;
        bone.LocalPosition = up ? bone.LocalPosition with { Y = place } : bone.LocalPosition with { X = place };
    }

    private float Along(Vector3 place) => up ? place.Y : place.X;
}

/// <summary>How a clip's number joins the one that the game has set.</summary>
internal enum Joins { Added, Multiplied, Instead }

/// <summary>
/// A value that belongs to the game, and that clips of one or several animators move: a button grows under the pointer while the panel around it
/// lets it pop up. When the game sets it in the meantime, as a layout or a tween does, that is where they differ from on.
/// </summary>
internal sealed class GameValue(Func<float> get, Action<float> set, Joins joins, bool isAngle = false)
{
    private readonly List<SharedValue> movers = []; // since the game has last set it
    private float own, written = float.NaN;

    public readonly bool IsAngle = isAngle;

    public float Neutral => joins switch
    {
        Joins.Added => 0,
        Joins.Multiplied => 1,
        _ => Own,
    };

    public bool IsMovedBy(SharedValue mover) => get() == written && movers.Contains(mover);

    private float Own
    {
        get
        {
            var now = get();
            if (now == written) return own;
            movers.Clear();
            return own = written = now;
        }
    }

    public void Move(SharedValue mover)
    {
        var value = Own;
        if (!movers.Contains(mover)) movers.Add(mover);
        foreach (var other in movers)
            value = joins switch
            {
                Joins.Added => value + other.Shown,
                Joins.Multiplied => value * other.Shown,
                _ => mover.Shown,
            };
        set(value);
        written = get();
    }
}

/// <summary>What one animator does to a value of the game: its clips say how that differs from what it would be without them.</summary>
internal sealed class SharedValue(GameValue value) : AnimatedValue(value.IsAngle)
{
    public float Shown { get; private set; }

    public override float Neutral => value.Neutral;
    public override float Found => value.IsMovedBy(this) ? Shown : Neutral;

    public override void Set(float shown)
    {
        Shown = shown;
        value.Move(this);
    }
}

/// <summary>A picture in the scene that clips exchange.</summary>
internal sealed class AnimatedPicture(Action<string> show)
{
    private string shown = "";

    /// <param name="picture">Empty for the thing's own.</param>
    public void Set(string picture)
    {
        if (picture == shown) return;
        shown = picture;
        show(picture);
    }
}
