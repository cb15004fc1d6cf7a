using System.Numerics;

namespace Engine;

/// <summary>A number in the scene that clips change.</summary>
internal abstract class AnimatedValue(bool isAngle)
{
    /// <summary>True for degrees, which blend the shorter way round.</summary>
    public readonly bool IsAngle = isAngle;

    /// <summary>The clip value that leaves the property as the game has set it.</summary>
    public abstract float Neutral { get; }

    /// <summary>The clip value that leaves the property as it is shown now.</summary>
    public virtual float Current => Neutral;

    public abstract void Set(float value);
}

/// <summary>The angle of a bone in degrees. Only the animator sets it while it runs.</summary>
internal sealed class BoneAngle(Transform bone) : AnimatedValue(isAngle: true)
{
    public override float Neutral => 0;
    public override float Current => -bone.LocalEulerAngles.Z;
    public override void Set(float value) => bone.LocalRotation = Angles.AroundZ(-value);
}

/// <summary>
/// The offset of a bone from its place in the skeleton, in units of the clips. At 0 the bone returns there, wherever a fall has left it.
/// </summary>
internal sealed class BoneOffset(Puppet puppet, Transform bone, bool up) : AnimatedValue(isAngle: false)
{
    public override float Neutral => 0;
    public override float Current => (Along(bone.LocalPosition) - Along(puppet.PlaceOf(bone))) / puppet.ClipUnit;

    public override void Set(float value)
    {
        var place = Along(puppet.PlaceOf(bone)) + value * puppet.ClipUnit;
        bone.LocalPosition = up ? bone.LocalPosition with { Y = place } : bone.LocalPosition with { X = place };
    }

    private float Along(Vector3 place) => up ? place.Y : place.X;
}

/// <summary>How a clip's value combines with the one that the game has set.</summary>
internal enum CombineMode { Add, Multiply, Replace }

/// <summary>
/// A property that the game sets and that clips of several animators may change: a button grows under the pointer while the panel around it
/// pops up. A value that the game sets meanwhile, as by a layout or a tween, is the new base for all clips.
/// </summary>
internal sealed class GameValue(Func<float> get, Action<float> set, CombineMode mode, bool isAngle = false)
{
    private readonly List<SharedValue> contributors = []; // animators that have changed the value since the game last set it
    private float lastBase, lastWritten = float.NaN;

    public readonly bool IsAngle = isAngle;

    public float Neutral => mode switch
    {
        CombineMode.Add => 0,
        CombineMode.Multiply => 1,
        _ => BaseValue,
    };

    public bool IsChangedBy(SharedValue mover) => get() == lastWritten && contributors.Contains(mover);

    private float BaseValue
    {
        get
        {
            var now = get();
            if (now == lastWritten) return lastBase;
            contributors.Clear();
            return lastBase = lastWritten = now;
        }
    }

    public void Update(SharedValue mover)
    {
        var value = BaseValue;
        if (!contributors.Contains(mover)) contributors.Add(mover);
        foreach (var other in contributors)
            value = mode switch
            {
                CombineMode.Add => value + other.Contribution,
                CombineMode.Multiply => value * other.Contribution,
                _ => mover.Contribution,
            };
        set(value);
        lastWritten = get();
    }
}

/// <summary>One animator's share in a <see cref="GameValue"/>: the summand, factor or replacement that its clips ask for.</summary>
internal sealed class SharedValue(GameValue value) : AnimatedValue(value.IsAngle)
{
    public float Contribution { get; private set; }

    public override float Neutral => value.Neutral;
    public override float Current => value.IsChangedBy(this) ? Contribution : Neutral;

    public override void Set(float shown)
    {
        Contribution = shown;
        value.Update(this);
    }
}

/// <summary>A sprite in the scene that clips can replace.</summary>
internal sealed class AnimatedPicture(Action<string> show)
{
    private string shown = "";

    /// <param name="picture">Empty for the object's own sprite.</param>
    public void Set(string picture)
    {
        if (picture == shown) return;
        shown = picture;
        show(picture);
    }
}
