using System.Numerics;

namespace Engine;

/// <summary>A number in the scene that animation clips change.</summary>
internal abstract class AnimatedValue(bool isAngle)
{
    /// <summary>True for angles in degrees, which are blended the shorter way round.</summary>
    public readonly bool IsAngle = isAngle;

    /// <summary>
    /// The number to pass to <see cref="Set"/> so that clips no longer change the property. Bones then return to their rest pose, other
    /// properties to the value set by the game.
    /// </summary>
    public abstract float Neutral { get; }

    /// <summary>The number to pass to <see cref="Set"/> so that the property stays as it is now.</summary>
    public virtual float Current => Neutral;

    public abstract void Set(float value);
}

/// <summary>The angle of a bone in degrees. Animations replace any angle that the game has set.</summary>
internal sealed class BoneAngle(Transform bone) : AnimatedValue(isAngle: true)
{
    public override float Neutral => 0;
    public override float Current => -bone.LocalEulerAngles.Z;
    public override void Set(float value) => bone.LocalRotation = Angles.AroundZ(-value);
}

/// <summary>
/// The offset of a bone from its rest position, in body units. Setting 0 also corrects a bone that physics has displaced.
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

/// <summary>How the value of a clip is combined with the value that the game has set.</summary>
internal enum CombineMode { Add, Multiply, Replace }

/// <summary>
/// Combines the value that the game has set for a property with the changes of several animators. For example, a button grows under the
/// pointer while the panel around it pops up. After the game has set a new value, the changes apply to that value.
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

/// <summary>One animator's contribution to a <see cref="GameValue"/>: a summand, a factor or a replacement.</summary>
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

/// <summary>A sprite in the scene that animation clips can replace.</summary>
internal sealed class AnimatedPicture(Action<string> show)
{
    private string shown = "";

    /// <param name="picture">Path of a sprite; empty to show the object's own sprite.</param>
    public void Set(string picture)
    {
        if (picture == shown) return;
        shown = picture;
        show(picture);
    }
}
