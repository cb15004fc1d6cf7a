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
/// A value that belongs to the game: the clip says how it differs from there. When somebody sets it in the meantime,
/// as a layout or a tween does, that is where it differs from on.
/// </summary>
internal sealed class SharedValue(Func<float> get, Action<float> set, Joins joins, bool isAngle = false) : AnimatedValue(isAngle)
{
    private float own;
    private float written = float.NaN;
    private float shown;

    private float Own
    {
        get
        {
            var now = get();
            if (now != written) own = now;
            return own;
        }
    }

    public override float Neutral => joins switch
    {
        Joins.Added => 0,
        Joins.Multiplied => 1,
        _ => Own,
    };

    public override float Found => get() == written ? shown : Neutral;

    public override void Set(float value)
    {
        shown = value;
        set(joins switch
        {
            Joins.Added => Own + value,
            Joins.Multiplied => Own * value,
            _ => value,
        });
        written = get();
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
