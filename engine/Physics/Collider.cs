using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// A shape that others touch. It belongs to the nearest <see cref="RigidBody"/> on its object or above; without one it stands still.
/// Shapes lie in the plane of play, and follow the object's scale.
/// </summary>
public abstract class Collider : Component
{
    private readonly List<Shape> shapes = [];
    private readonly List<Fixture> fixtures = [];
    private readonly List<ConvexPiece> convexPieces = [];
    private bool needsRebuild = true;

    // The solver's body that carries the shapes now; how they lie in its space, and the transform's version when that was looked up.
    private Body? solverBody;
    private Matrix3x2 shapeMatrix;
    private int shapeVersion;
    private int id;

    /// <summary>A trigger only notices what overlaps it; nothing bounces off.</summary>
    public bool IsTrigger
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            needsRebuild = true;
        }
    }

    public PhysicsMaterial Material
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            field = value;
            if (solverBody is not null) World.Physics.MaterialsChanged();
        }
    } = PhysicsMaterial.Default;

    /// <summary>The shape's centre, in the object's own space.</summary>
    public Vector3 Offset
    {
        get;
        set => Reshape(ref field, value);
    }

    /// <summary>Colliders of the same group other than 0 never meet: the limbs of one character.</summary>
    public int Group
    {
        get;
        set
        {
            field = value;
            RecheckContacts();
        }
    }

    /// <summary>The body that moves this collider.</summary>
    public RigidBody? Body => Destroyed ? Owner : GetComponentInParent<RigidBody>();

    /// <summary>Axis-aligned bounding box of the shape, in world space.</summary>
    public Rect Bounds
    {
        get
        {
            UpdateBounds();
            return new Rect(Low.X, Low.Y, High.X - Low.X, High.Y - Low.Y);
        }
    }

    /// <summary>The point of this collider that is nearest to a point of the world; that point itself when it lies within.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        DistanceTo(point.ToVector2(), out var nearest);
        return new Vector3(nearest, point.Z);
    }

    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);

    /// <summary>Sets a dimension of the shape, which is rebuilt before it is next needed.</summary>
    private protected void Reshape<T>(ref T measure, T value)
    {
        if (EqualityComparer<T>.Default.Equals(measure, value)) return;
        measure = value;
        needsRebuild = true;
    }

    /// <summary>Adds the solver's shapes. The matrix converts from this collider's centre to the space in which they lie.</summary>
    private protected abstract void Build(Matrix3x2 toSpace, List<Shape> shapes);

    // --- For the physics ---

    internal int Id => id != 0 ? id : id = World.Physics.NextColliderId();

    /// <summary>The body that moves this collider, updated when the tree has changed.</summary>
    internal RigidBody? Owner { get; private set; }

    /// <summary>Whether anything can meet it now.</summary>
    internal bool CanCollide => IsLive && !Destroyed && (Owner is null || Owner.IsSimulated && Owner.DetectCollisions);

    /// <summary>Whether forces move it.</summary>
    internal bool IsDynamic => Owner is { Kinematic: false };

    /// <summary>Contact callbacks wanted by components on this object or its body.</summary>
    internal CallbackKinds WantedCallbacks => Object.Callbacks | (Owner?.Object.Callbacks ?? CallbackKinds.None);

    /// <summary>Looks up the body that moves this collider now.</summary>
    internal void FindOwner()
    {
        RigidBody? owner = null;
        for (var at = Transform; at is not null && owner is null; at = at.Parent)
            if (at.Object.GetComponent<RigidBody>() is { IsSimulated: true } found) owner = found;
        if (ReferenceEquals(owner, Owner)) return;
        RemoveFromSolver();
        Owner = owner;
        needsRebuild = true;
    }

    internal List<ConvexPiece> ConvexPieces => convexPieces;

    /// <summary>Where the shapes' own space lies in the world, as of the last call of <see cref="UpdateBounds"/>.</summary>
    internal Matrix3x2 ShapeFrame { get; private set; }

    internal Vector2 Low { get; private set; }
    internal Vector2 High { get; private set; }

    /// <summary>
    /// Adds the shapes to the solver's world, rebuilds or removes them, as the present state of the collider and its body requires.
    /// </summary>
    internal void UpdateSolver()
    {
        var wanted = CanCollide && !IsTrigger ? Owner?.Simulated ?? World.Physics.StaticBody : null;
        if (!ReferenceEquals(solverBody, wanted)) RemoveFromSolver();
        if (wanted is null) return;
        if (needsRebuild || Transform.Version != shapeVersion) UpdateShapes();
        if (solverBody is null) AddToBody(wanted);
    }

    internal void RemoveFromSolver()
    {
        if (solverBody is null) return;
        foreach (var fixture in fixtures) solverBody.Remove(fixture);
        solverBody = null;
        Owner?.FitMass();
    }

    private void AddToBody(Body body)
    {
        solverBody = body;
        foreach (var fixture in fixtures) body.Add(fixture);
        Owner?.FitMass();
    }

    /// <summary>Makes the solver check again what this collider may touch.</summary>
    internal void RecheckContacts()
    {
        if (solverBody is null) return;
        // The category has no meaning, but changing it makes the solver look at all pairs of the fixture anew.
        foreach (var fixture in fixtures) fixture.CollisionCategories ^= Category.Cat2;
        solverBody.Awake = true;
    }

    /// <summary>Makes the shapes anew if they no longer fit into the space that carries them.</summary>
    private void UpdateShapes()
    {
        shapeVersion = Transform.Version;
        Matrix3x2.Invert(SpaceOfShapes(), out var toSpace);
        var fit = PlanePose.Flat(Transform.ToWorld) * toSpace;
        if (!needsRebuild && IsNear(fit, shapeMatrix)) return;
        var wasCarried = solverBody;
        RemoveFromSolver();
        shapeMatrix = fit;
        needsRebuild = false;
        shapes.Clear();
        fixtures.Clear();
        convexPieces.Clear();
        Build(Matrix3x2.CreateTranslation(Offset.ToVector2()) * fit, shapes);
        foreach (var shape in shapes)
        {
            for (var child = 0; child < shape.ChildCount; child++) convexPieces.Add(new ConvexPiece(shape, child));
            if (!IsTrigger) fixtures.Add(new Fixture(shape) { Tag = this });
        }
        if (wasCarried is not null) AddToBody(wasCarried);
    }

    /// <summary>
    /// Solid shapes are stored in the space of their body, or of the world if they stand still. Triggers have a space of their own, because
    /// they may move relative to their body in every frame.
    /// </summary>
    private Matrix3x2 SpaceOfShapes() =>
        IsTrigger ? PlanePose.FrameOf(Transform)
        : Owner is { } owner ? PlanePose.FrameOf(owner.Transform)
        : Matrix3x2.Identity;

    /// <summary>Updates the place and the bounds of the shapes.</summary>
    internal void UpdateBounds()
    {
        if (needsRebuild || Transform.Version != shapeVersion) UpdateShapes();
        ShapeFrame = SpaceOfShapes();
        if (convexPieces.Count == 0) Low = High = Transform.Position.ToVector2();
        else (Low, High) = convexPieces[0].GetBounds(ShapeFrame);
        for (var i = 1; i < convexPieces.Count; i++)
        {
            var (low, high) = convexPieces[i].GetBounds(ShapeFrame);
            (Low, High) = (Vector2.Min(Low, low), Vector2.Max(High, high));
        }
    }

    /// <summary>How far a point of the world is from this collider, 0 within, and the point of the collider nearest to it.</summary>
    internal float DistanceTo(Vector2 point, out Vector2 nearest)
    {
        UpdateBounds();
        nearest = Transform.Position.ToVector2();
        var shortest = float.PositiveInfinity;
        foreach (var outline in convexPieces)
        {
            var gap = outline.Gap(ShapeFrame, point, out var here);
            if (gap >= shortest) continue;
            shortest = gap;
            nearest = gap > 0 ? here : point;
        }
        return MathF.Max(0, shortest);
    }

    private static bool IsNear(Matrix3x2 a, Matrix3x2 b)
    {
        const float slack = 1e-4f;
        var difference = a - b;
        return MathF.Abs(difference.M11) < slack && MathF.Abs(difference.M12) < slack
            && MathF.Abs(difference.M21) < slack && MathF.Abs(difference.M22) < slack
            && MathF.Abs(difference.M31) < slack && MathF.Abs(difference.M32) < slack;
    }
}
