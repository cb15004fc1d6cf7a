using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// A 2D shape for collisions, which is scaled with its object. It moves with the nearest <see cref="RigidBody"/> on its object or a parent.
/// Without such a body, the collider is static.
/// </summary>
public abstract class Collider : Component
{
    private readonly List<Shape> shapes = [];
    private readonly List<Fixture> fixtures = [];
    private readonly List<ConvexPiece> convexPieces = [];
    private bool needsRebuild = true;

    private Body? solverBody; // the solver's body that has the shapes; null while they aren't in the solver
    private Matrix3x2 shapeMatrix; // converts from this collider's local space to the space that SpaceOfShapes returns
    private int shapeVersion; // the transform's version when the shapes were last updated
    private int id;

    /// <summary>A trigger only reports overlapping colliders. It doesn't push them away.</summary>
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

    /// <summary>Centre of the shape in local space.</summary>
    public Vector3 Offset
    {
        get;
        set => Reshape(ref field, value);
    }

    /// <summary>Colliders of the same group never collide, such as the limbs of a character. 0 is no group.</summary>
    public int Group
    {
        get;
        set
        {
            field = value;
            RecheckContacts();
        }
    }

    /// <summary>The body that moves this collider; null if it is static.</summary>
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

    /// <summary>
    /// The point of this collider that is nearest to a point in the world. A point within the collider is returned unchanged.
    /// </summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        DistanceTo(point.ToVector2(), out var nearest);
        return new Vector3(nearest, point.Z);
    }

    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);

    /// <summary>Sets a dimension of the shape, which is rebuilt when it is needed next.</summary>
    private protected void Reshape<T>(ref T measure, T value)
    {
        if (EqualityComparer<T>.Default.Equals(measure, value)) return;
        measure = value;
        needsRebuild = true;
    }

    /// <summary>
    /// Creates the solver's shapes. <paramref name="toSpace"/> converts points relative to the collider's centre to the space of the
    /// shapes, which <see cref="SpaceOfShapes"/> defines.
    /// </summary>
    private protected abstract void Build(Matrix3x2 toSpace, List<Shape> shapes);

    // --- For the physics ---

    internal int Id => id != 0 ? id : id = World.Physics.NextColliderId();

    /// <summary>
    /// The body that moves this collider; null if it is static. Faster than <see cref="Body"/>, because <see cref="FindOwner"/> has
    /// searched for it in advance.
    /// </summary>
    internal RigidBody? Owner { get; private set; }

    /// <summary>True if collisions are possible: the collider is enabled, and its body detects collisions.</summary>
    internal bool CanCollide => IsLive && !Destroyed && (Owner is null || Owner.IsSimulated && Owner.DetectCollisions);

    /// <summary>True if forces can move this collider.</summary>
    internal bool IsDynamic => Owner is { Kinematic: false };

    /// <summary>Contact callbacks wanted by components on this object or its body.</summary>
    internal CallbackKinds WantedCallbacks => Object.Callbacks | (Owner?.Object.Callbacks ?? CallbackKinds.None);

    /// <summary>Updates <see cref="Owner"/> after a parent has changed.</summary>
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

    /// <summary>Matrix from the space of the shapes to the world. Updated by <see cref="UpdateBounds"/>.</summary>
    internal Matrix3x2 ShapeFrame { get; private set; }

    internal Vector2 Low { get; private set; }
    internal Vector2 High { get; private set; }

    /// <summary>Adds the shapes to the solver, rebuilds or removes them, depending on the state of the collider and its body.</summary>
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

    /// <summary>
    /// Makes the solver check again which other colliders this one can collide with. Called when layers or groups have changed.
    /// </summary>
    internal void RecheckContacts()
    {
        if (solverBody is null) return;
        // The category isn't used, but changing it makes the solver check all pairs of the fixture again.
        foreach (var fixture in fixtures) fixture.CollisionCategories ^= Category.Cat2;
        solverBody.Awake = true;
    }

    /// <summary>Rebuilds the shapes if their size, or their position relative to the body, has changed.</summary>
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
    /// The matrix from the space of the shapes to the world. Solid shapes are in the space of their body, or in world space if they are
    /// static. Triggers are in the space of their own object, because they may move relative to their body in every frame.
    /// </summary>
    private Matrix3x2 SpaceOfShapes() =>
        IsTrigger ? PlanePose.FrameOf(Transform)
        : Owner is { } owner ? PlanePose.FrameOf(owner.Transform)
        : Matrix3x2.Identity;

    /// <summary>Updates <see cref="ShapeFrame"/>, and the corners <see cref="Low"/> and <see cref="High"/> of the bounding box.</summary>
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

    /// <summary>The distance from a point in the world, 0 within the collider, and the nearest point of the collider.</summary>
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
