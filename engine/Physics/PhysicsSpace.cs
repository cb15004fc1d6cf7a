using System.Numerics;
using nkast.Aether.Physics2D;
using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.World;

namespace Engine;

/// <summary>A collider that was hit by a ray.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>
/// The physics of a world: bodies, colliders, joints, gravity and ray casts.
/// <para>A step applies the changes by game code to the solver, runs it, updates the transforms of bodies, and calls the contact
/// callbacks.</para>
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

    // The solver's own continuous collision detection allocates memory in every step, so ContinuousCollision replaces it.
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

    /// <summary>The solver's body for all static colliders.</summary>
    internal Body StaticBody { get; }

    /// <summary>
    /// The solver's body for joints that connect a body to a fixed point. It can't be <see cref="StaticBody"/>, because connected bodies
    /// don't collide with each other.
    /// </summary>
    internal Body WorldAnchor { get; }

    internal List<Collider> Colliders => colliders;

    /// <summary>Gravity in units per second squared, for bodies and for predictions of their flight.</summary>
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

    /// <summary>Advances position and velocity of a freely flying body by one physics step. Used to predict flights.</summary>
    public void StepFlight(ref Vector3 position, ref Vector3 velocity, float drag, float step)
    {
        velocity = (velocity + Gravity * step) * Math.Clamp(1 - drag * step, 0, 1);
        position += velocity * step;
    }

    // --- A frame ---

    /// <summary>
    /// Called before the callbacks of a physics step: sets transforms to the simulated poses of the bodies, without interpolation.
    /// </summary>
    internal void BeforeStep()
    {
        ReadTransforms();
        foreach (var body in bodies) body.ShowExact();
    }

    internal void Step(float step)
    {
        UpdateSolver();
        foreach (var body in bodies) body.BeginStep(step);
        // Finds new pairs for bodies that game code has moved, resized or put into another group, so that they collide in this step.
        Simulation.ContactManager.BroadPhase.UpdatePairs(Simulation.ContactManager.OnBroadphaseCollision);
        Simulation.Step(step, ref iterations);
        continuousCollision.StopAtImpacts(bodies);
        foreach (var body in bodies) body.EndStep(step);
        sleepSystem.PutToSleep(bodies);
        foreach (var joint in joints) joint.BreakIfOverloaded(step);
        contactEvents.Raise();
    }

    /// <summary>
    /// Called after the steps of a frame: sets transforms to the poses to draw, which depend on each body's <see cref="Interpolation"/>.
    /// </summary>
    /// <param name="share">Time since the last physics step, as a share of the time between two steps.</param>
    internal void AfterSteps(float share)
    {
        ReadTransforms();
        foreach (var body in bodies) body.ShowBetween(share);
    }

    /// <summary>
    /// Reads the transforms that game code has changed. All are read before any is written, because one body can be below another in the
    /// hierarchy.
    /// </summary>
    private void ReadTransforms()
    {
        if (treeChanged) UpdateOrder();
        foreach (var body in bodies) body.ReadTransform();
    }

    /// <summary>Applies all changes of the scene to the solver.</summary>
    private void UpdateSolver()
    {
        for (var i = bodies.Count - 1; i >= 0; i--)
            if (bodies[i].Destroyed) Remove(bodies[i]);
        ReadTransforms();
        foreach (var collider in colliders) collider.UpdateSolver();
        foreach (var joint in joints) joint.UpdateSolver();
        if (!materialsChanged) return;
        materialsChanged = false;
        for (var contact = Simulation.ContactList.Next; contact != Simulation.ContactList; contact = contact.Next)
            CombineMaterials(contact);
    }

    /// <summary>
    /// Moves the transform of one body. Other bodies below it in the hierarchy stay where they are, but kinematic ones move along.
    /// </summary>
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
        _ = collider.Id; // reading the id assigns it, so that ids have the order in which colliders were enabled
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

    /// <summary>
    /// Called when an object has got another parent. Its colliders may now belong to another body, and the order of the bodies depends on
    /// the hierarchy. Both are updated before the next use.
    /// </summary>
    internal void TreeChanged() => treeChanged = true;

    internal void MaterialsChanged() => materialsChanged = true;

    /// <summary>Updates the bodies of all colliders, and sorts bodies so that parents come first when transforms are written.</summary>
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
