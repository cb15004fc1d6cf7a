using System.Numerics;

namespace Engine;

/// <summary>
/// A figure of flat parts that hang on jointed bones. Parts are children of the bones; an <see cref="Animator"/> on this
/// object or above turns the bones. Everything is drawn for a figure that faces right.
/// </summary>
public sealed class Puppet : Component
{
    private readonly Dictionary<string, Transform> bones = [];
    private bool flip;

    /// <summary>World units of one unit of the clips, for this figure's build.</summary>
    internal float ClipUnit { get; private set; }

    /// <summary>The pictures that the near and the far hand should show; empty when they hang.</summary>
    public string HandR { get; private set; } = "";
    public string HandL { get; private set; } = "";

    public event Action? HandsChanged;

    /// <summary>Shows the figure mirrored: it is turned about its upright axis and seen from behind.</summary>
    public bool Flip
    {
        get => flip;
        set
        {
            flip = value;
            Transform.LocalRotation = flip ? new Quaternion(0, 1, 0, 0) : Quaternion.Identity;
        }
    }

    public Transform? Bone(string name) => bones.GetValueOrDefault(name);

    /// <summary>Hangs the bones of a skeleton below an object that stands on the ground, and makes it a puppet.</summary>
    /// <param name="unit">Units of the clips that make one of the world.</param>
    /// <param name="wide">How much wider than the skeleton the figure is built.</param>
    /// <param name="tall">How much taller.</param>
    public static Puppet Build(SceneObject figure, Skeleton skeleton, float unit, float wide = 1, float tall = 1) =>
        figure.AddComponent<Puppet>(puppet =>
        {
            puppet.ClipUnit = tall / unit;
            puppet.Hang("hip", figure.Transform, new Vector2(0, skeleton.Stand * tall / unit));
            foreach (var bone in skeleton.Bones)
                puppet.Hang(bone.Name, puppet.bones[bone.Parent], bone.Place * new Vector2(wide, tall) / unit);
        });

    private void Hang(string name, Transform parent, Vector2 place)
    {
        var bone = new SceneObject(name, parent).Transform;
        bone.LocalPosition = new Vector3(place, 0);
        bones.Add(name, bone);
    }

    internal void ShowHand(string hand, string picture)
    {
        if (hand == "handR") HandR = picture;
        else HandL = picture;
        HandsChanged?.Invoke();
    }
}
