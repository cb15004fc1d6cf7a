using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Position, rotation and scale of a scene object, relative to its parent.
/// Space is left-handed: x right, y up, z into the screen. A growing z angle turns counter-clockwise on the screen.
/// </summary>
public class Transform
{
    private static readonly List<Transform> noChildren = [];

    private protected Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Transform? parent;
    private List<Transform> children = noChildren;
    private bool childrenShared;
    private Matrix4x4 toWorld;
    private bool isToWorldStale = true;

    public SceneObject Object { get; internal set; } = null!;

    /// <summary>Changes when this or a parent moves. Several moves count as one if <see cref="ToWorld"/> isn't read in between.</summary>
    public int Version { get; private set; }

    public Transform? Parent => parent;

    /// <summary>Number of parents up to the root.</summary>
    internal int Depth => parent is null ? 0 : parent.Depth + 1;

    public int ChildCount => children.Count;
    public Transform Child(int index) => children[index];

    /// <summary>The current children. The span doesn't change if children are added or destroyed while it is in use.</summary>
    public ReadOnlySpan<Transform> Children
    {
        get
        {
            childrenShared = true;
            return CollectionsMarshal.AsSpan(children);
        }
    }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value) return;
            localPosition = value;
            LocalPositionSet();
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value) return;
            localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            MarkMoved();
        }
    }

    /// <summary>Degrees about each axis, applied in the order z, x, y. Reading them returns values from 0 to 360.</summary>
    public Vector3 LocalEulerAngles
    {
        get => Angles.ToEuler(localRotation);
        set => LocalRotation = Angles.FromEuler(value);
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = parent is null ? value : parent.FromWorld(value);
    }

    /// <summary>
    /// Centre of the object in the world. In the interface, it can differ from <see cref="Position"/>, which is the pivot.
    /// </summary>
    public virtual Vector3 WorldCenter => Position;

    public Quaternion Rotation
    {
        get => parent is null ? localRotation : parent.Rotation * localRotation;
        set => LocalRotation = parent is null ? value : Quaternion.Inverse(parent.Rotation) * value;
    }

    public Vector3 EulerAngles
    {
        get => Angles.ToEuler(Rotation);
        set => Rotation = Angles.FromEuler(value);
    }

    /// <summary>
    /// The product of this scale and those of all parents. It is inexact if a parent is scaled unevenly and a child rotated.
    /// </summary>
    public Vector3 WorldScale => parent is null ? localScale : parent.WorldScale * localScale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>The matrix from local space to world space.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (!isToWorldStale) return toWorld;
            isToWorldStale = false;
            toWorld = Matrix4x4.CreateFromQuaternion(localRotation);
            toWorld.M11 *= localScale.X; toWorld.M12 *= localScale.X; toWorld.M13 *= localScale.X;
            toWorld.M21 *= localScale.Y; toWorld.M22 *= localScale.Y; toWorld.M23 *= localScale.Y;
            toWorld.M31 *= localScale.Z; toWorld.M32 *= localScale.Z; toWorld.M33 *= localScale.Z;
            toWorld.Translation = localPosition;
            if (parent is not null) toWorld *= parent.ToWorld;
            return toWorld;
        }
    }

    public Vector3 ToWorldPoint(Vector3 point) => Vector3.Transform(point, ToWorld);

    public Vector3 FromWorld(Vector3 point) =>
        Matrix4x4.Invert(ToWorld, out var fromWorld) ? Vector3.Transform(point, fromWorld) : Vector3.Zero;

    public int SiblingIndex
    {
        get => parent is null ? Object.Scene.IndexOf(Object) : parent.children.IndexOf(this);
        set
        {
            if (parent is null) { Object.Scene.Reorder(Object, value); return; }
            var siblings = parent.EditableChildren();
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            parent.ChildrenChanged();
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;
    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>True if this is the other transform or somewhere below it.</summary>
    public bool IsWithin(Transform other)
    {
        for (var at = this; at is not null; at = at.parent)
            if (ReferenceEquals(at, other)) return true;
        return false;
    }

    /// <summary>Moves this under another parent, or to the root of the scene. Under a destroyed parent, it is destroyed as well.</summary>
    /// <param name="keepPlace">True keeps position, rotation and scale in the world, false those relative to the parent.</param>
    public void SetParent(Transform? newParent, bool keepPlace = true)
    {
        if (ReferenceEquals(newParent, parent) || Object.Destroyed) return;
        if (newParent?.Object.Destroyed == true)
        {
            Object.Destroy();
            return;
        }
        if (newParent?.IsWithin(this) == true)
            throw new InvalidOperationException($"{Object.Path} can't become a child of itself or of its descendants.");

        var (place, rotation, scale) = (Position, Rotation, WorldScale);
        Object.LeaveParent();
        parent = newParent;
        if (newParent is null) Object.Scene.Add(Object);
        else
        {
            newParent.EditableChildren().Add(this);
            Object.MoveToScene(newParent.Object.Scene);
            newParent.ChildrenChanged();
        }
        ParentSet();
        if (keepPlace)
        {
            Position = place;
            Rotation = rotation;
            var around = newParent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(Share(scale.X, around.X), Share(scale.Y, around.Y), Share(scale.Z, around.Z));
        }
        MarkMoved();
        Object.ParentChanged();

        static float Share(float of, float by) => by == 0 ? 0 : of / by;
    }

    internal void Detach()
    {
        if (parent is null) return;
        parent.EditableChildren().Remove(this);
        parent.ChildrenChanged();
    }

    /// <summary>Creates the transform of an object that is created under this one.</summary>
    protected internal virtual Transform CreateForChild() => new();

    /// <summary>Called when children were added, removed, reordered, activated or deactivated.</summary>
    protected internal virtual void ChildrenChanged() { }

    /// <summary>Called when the parent has changed, before the position in the world is restored.</summary>
    private protected virtual void ParentSet() { }

    /// <summary>Called when <see cref="LocalPosition"/> was set to another value.</summary>
    private protected virtual void LocalPositionSet() { }

    private protected void MarkMoved()
    {
        if (isToWorldStale) return; // this transform and all children are already marked as moved
        isToWorldStale = true;
        Version++;
        foreach (var child in CollectionsMarshal.AsSpan(children)) child.MarkMoved();
    }

    private List<Transform> EditableChildren()
    {
        if (childrenShared || ReferenceEquals(children, noChildren))
        {
            children = new List<Transform>(children);
            childrenShared = false;
        }
        return children;
    }
}
