using System.Numerics;
using nkast.Aether.Physics2D;
using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.World;

namespace Engine;

/// <summary>What a ray met.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>
/// The physics of a world: bodies, colliders, joints, one gravity, and ray casts.
/// <para>A step takes over what game code has moved, lets the solver move the bodies, writes that to their transforms,
/// and calls the contact callbacks.</para>
/// </summary>
public sealed partial class PhysicsSpace
{
    public const int AllLayers = -1;

    private readonly List<RigidBody> bodies = [];
    private readonly List<Collider> colliders = [];
    private readonly List<Joint> joints = [];
    private readonly ContinuousCollision continuousCollision;
    private readonly ContactEvents contactEvents;
    private readonly SleepSystem sleepSystem = new();
    private SolverIterations iterations = new() { VelocityIterations = 8, PositionIterations = 3, AutoClearForces = true };
    private int bodiesSoFar;
    private bool treeChanged;
    private bool materialsChanged;

    // The solver's own way to stop fast bodies leaves garbage in every step; ContinuousCollision does that instead.
    static PhysicsSpace() => Settings.ContinuousPhysics = false;

    internal PhysicsSpace()
    {
        Simulation = new Solver(new SweepAndPrune()) { Gravity = Gravity.ToAether() };
        StaticBody = Simulation.CreateBody();
        WorldAnchor = Simulation.CreateBody();
        Simulation.ContactManager.ContactFilter = (a, b) => CanCollide((Collider)a.Tag, (Collider)b.Tag);
        Simulation.ContactManager.BeginContact = contact =>
        {
            CombineMaterials(contact);
            return true;
        };
        rayHitCallback = AddRayHit;
        continuousCollision = new ContinuousCollision(this);
        contactEvents = new ContactEvents(this);
    }

    internal Solver Simulation { get; }

    /// <summary>Carries the shapes of all colliders that stand still.</summary>
    internal Body StaticBody { get; }

    /// <summary>
    /// The fixed body for joints that tie a body to its place. It can't be the ground, because tied bodies do not touch each other.
    /// </summary>
    internal Body WorldAnchor { get; }

    internal List<Collider> Colliders => colliders;

    /// <summary>The one gravity for everything that falls, flies or is predicted.</summary>
    public Vector3 Gravity
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Simulation.Gravity = value.ToAether();
            foreach (var body in bodies) body.WakeUp();
        }
    } = new(0, -9.81f, 0);

    /// <summary>
    /// Moves a point through one physics step just as a free body moves: gravity first, then drag, then the new velocity. All predictions
    /// of a flight use this.
    /// </summary>
    public void StepFlight(ref Vector3 position, ref Vector3 velocity, float drag, float step)
    {
        velocity = (velocity + Gravity * step) * Math.Clamp(1 - drag * step, 0, 1);
        position += velocity * step;
    }

    // --- A frame ---

    /// <summary>Called before the callbacks of a physics step: sets transforms to the exact poses of the bodies.</summary>
    internal void BeforeStep()
    {
        ReadTransforms();
        foreach (var body in bodies) body.ShowExact();
    }

    internal void Step(float step)
    {
        UpdateSolver();
        foreach (var body in bodies) body.BeginStep(step);
        // Finds the new neighbours of bodies that jumped, grew or changed their group since the last step, so that they meet in this one.
        Simulation.ContactManager.BroadPhase.UpdatePairs(Simulation.ContactManager.OnBroadphaseCollision);
        Simulation.Step(step, ref iterations);
        continuousCollision.StopAtImpacts(bodies);
        foreach (var body in bodies) body.EndStep(step);
        sleepSystem.PutToSleep(bodies);
        foreach (var joint in joints) joint.BreakIfOverloaded(step);
        contactEvents.Raise();
    }

    /// <summary>Called after the steps of a frame: sets transforms to poses between the last two steps.</summary>
    internal void AfterSteps(float share)
    {
        ReadTransforms();
        foreach (var body in bodies) body.ShowBetween(share);
    }

    /// <summary>
    /// Takes over what game code did to transforms. All bodies read theirs before any is moved, because one can be below another.
    /// </summary>
    private void ReadTransforms()
    {
        if (treeChanged) UpdateOrder();
        foreach (var body in bodies) body.ReadTransform();
    }

    /// <summary>Brings the solver's world up to date with the scene.</summary>
    private void UpdateSolver()
    {
        for (var i = bodies.Count - 1; i >= 0; i--)
            if (bodies[i].Destroyed) Remove(bodies[i]);
        ReadTransforms();
        foreach (var collider in colliders) collider.UpdateSolver();
        foreach (var joint in joints) joint.UpdateSolver();
        if (!materialsChanged) return;
        materialsChanged = false;
        for (var contact = Simulation.ContactList.Next; contact != Simulation.ContactList; contact = contact.Next) CombineMaterials(contact);
    }

    /// <summary>Moves the transform of one body. Bodies below it that move by themselves stay where they are.</summary>
    internal void MoveAlone(RigidBody body, Vector3? position, Quaternion? rotation)
    {
        ReadTransforms();
        if (position is { } place) body.Transform.Position = place;
        if (rotation is { } turn) body.Transform.Rotation = turn;
        if (body.IsSimulated) body.ReadTransform();
        foreach (var other in bodies)
            if (!ReferenceEquals(other, body)) other.ShowAgain();
    }

    // --- Bodies, colliders and joints ---

    internal void Add(RigidBody body)
    {
        bodies.Add(body);
        body.Number = ++bodiesSoFar;
        Simulation.Add(body.Simulated);
        treeChanged = true;
    }

    internal void Remove(RigidBody body)
    {
        if (!bodies.Remove(body)) return;
        foreach (var joint in joints)
            if (joint.Connects(body)) joint.RemoveFromSolver();
        foreach (var collider in colliders)
            if (ReferenceEquals(collider.Owner, body)) collider.RemoveFromSolver();
        Simulation.Remove(body.Simulated);
        treeChanged = true;
    }

    internal void Add(Collider collider)
    {
        colliders.Add(collider);
        _ = collider.Id; // numbers follow the order of appearance
        treeChanged = true;
    }

    internal void Remove(Collider collider)
    {
        collider.RemoveFromSolver();
        colliders.Remove(collider);
    }

    internal void Add(Joint joint) => joints.Add(joint);

    internal void Remove(Joint joint)
    {
        joint.RemoveFromSolver();
        joints.Remove(joint);
    }

    /// <summary>Called when objects got another parent: colliders may have another body now, and bodies another order.</summary>
    internal void TreeChanged() => treeChanged = true;

    internal void MaterialsChanged() => materialsChanged = true;

    /// <summary>Gives every collider its body, and puts bodies behind those above them, so that transforms are written from the top down.</summary>
    private void UpdateOrder()
    {
        treeChanged = false;
        foreach (var collider in colliders) collider.FindOwner();
        foreach (var body in bodies) body.FindDepth();
        bodies.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Number.CompareTo(b.Number));
    }

    private static void CombineMaterials(nkast.Aether.Physics2D.Dynamics.Contacts.Contact contact)
    {
        var (a, b) = (((Collider)contact.FixtureA.Tag).Material, ((Collider)contact.FixtureB.Tag).Material);
        contact.Friction = PhysicsMaterial.SharedFriction(a, b);
        contact.Restitution = PhysicsMaterial.SharedBounciness(a, b);
    }
}
