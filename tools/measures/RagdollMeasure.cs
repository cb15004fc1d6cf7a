using System.Diagnostics;

namespace Tools;

/// <summary>
/// Measures the speed of the physics without a window: six ragdolls of fifteen jointed bodies fall onto each other between walls. They are
/// thrown up again before they come to rest.
/// </summary>
/// <param name="TimesRealTime">Simulated seconds per real second.</param>
/// <param name="BytesPerStep">Memory allocated for each physics step, after the warm-up.</param>
public sealed record RagdollMeasure(double TimesRealTime, double BytesPerStep)
{
    private const int RagdollCount = 6;
    private const int LimbCount = 15;
    private const int StepsBetweenThrows = 80;

    /// <summary>Steps until .NET has optimized the important code and lists have their final size.</summary>
    private const int WarmUpSteps = 3000;

    /// <param name="seconds">How much time is simulated.</param>
    public static RagdollMeasure Take(double seconds)
    {
        using var world = new World();
        AddField();
        var bodies = new List<RigidBody>();
        for (var i = 0; i < RagdollCount; i++)
            bodies.AddRange(AddRagdoll(new Vector3(i * 2 - 5, 3, 0), group: i + 1).GetComponentsInChildren<RigidBody>());

        var step = world.Clock.PhysicsStep;
        Run(world, bodies, WarmUpSteps);
        var steps = (int)(seconds / step);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var began = Stopwatch.GetTimestamp();
        Run(world, bodies, steps);
        var took = Stopwatch.GetElapsedTime(began);
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        return new RagdollMeasure(steps * step / took.TotalSeconds, (double)bytes / steps);
    }

    private static void Run(World world, List<RigidBody> bodies, int steps)
    {
        for (var i = 0; i < steps; i++)
        {
            if (i % StepsBetweenThrows == 0) ThrowAll(bodies, i / StepsBetweenThrows);
            world.RunFrame(world.Clock.PhysicsStep);
        }
    }

    /// <summary>Throws all ragdolls upwards, alternately to the left and to the right. The directions are swapped with each turn.</summary>
    private static void ThrowAll(List<RigidBody> bodies, int turn)
    {
        for (var i = 0; i < bodies.Count; i++)
        {
            var way = (i / LimbCount + turn) % 2 == 0 ? 3 : -3;
            bodies[i].AddForce(new Vector3(way, 6, 0), ForceMode.VelocityChange);
        }
    }

    /// <summary>Adds a ground, 30 units long, with a wall at each end. Its surface is at height 0.</summary>
    public static SceneObject AddField()
    {
        var field = new SceneObject("Field") { Tag = "Ground" };
        field.AddComponent<BoxCollider>(box => { box.Size = new Vector2(40, 4); box.Offset = new Vector3(0, -2, 0); });
        field.AddComponent<BoxCollider>(box => { box.Size = new Vector2(2, 20); box.Offset = new Vector3(-16, 10, 0); });
        field.AddComponent<BoxCollider>(box => { box.Size = new Vector2(2, 20); box.Offset = new Vector3(16, 10, 0); });
        return field;
    }

    /// <summary>Adds a figure of fifteen limbs, about 2 units high. It stands upright, with its hip at the given place.</summary>
    public static SceneObject AddRagdoll(Vector3 place, int group) => new Template("Ragdoll", hip => Build(hip, group)).Spawn(place);

    private static void Build(SceneObject hip, int group)
    {
        AddBody(hip, length: 0.3f, width: 0.3f, group);
        var spine = Limb("Spine", hip, new(0, 0.15f, 0), 0.5f, 0.3f, group, -20, 40);
        Limb("Head", spine, new(0, 0.5f, 0), 0.5f, 0.46f, group, -30, 30);
        foreach (var (side, x) in new[] { ("L", -0.1f), ("R", 0.1f) })
        {
            var arm = Limb("Arm" + side, spine, new(x, 0.45f, 0), -0.32f, 0.14f, group, -60, 170);
            var elbow = Limb("Elbow" + side, arm, new(0, -0.32f, 0), -0.3f, 0.12f, group, 0, 140);
            Limb("Hand" + side, elbow, new(0, -0.3f, 0), -0.15f, 0.14f, group, -40, 40);
            var leg = Limb("Leg" + side, hip, new(x, -0.1f, 0), -0.4f, 0.18f, group, -40, 100);
            var knee = Limb("Knee" + side, leg, new(0, -0.4f, 0), -0.4f, 0.15f, group, -140, 0);
            Limb("Foot" + side, knee, new(0, -0.4f, 0), -0.14f, 0.14f, group, -30, 30);
        }
    }

    /// <summary>Adds a limb that hangs on a parent by a joint with limits.</summary>
    private static SceneObject Limb(string name, SceneObject parent, Vector3 joint, float length, float width, int group,
        float lower, float upper)
    {
        var limb = new SceneObject(name, parent.Transform);
        limb.Transform.LocalPosition = joint;
        AddBody(limb, length, width, group);
        limb.AddComponent<HingeJoint>(hinge =>
        {
            hinge.ConnectedBody = parent.GetComponent<RigidBody>();
            hinge.UseLimits = true;
            hinge.LowerLimit = lower;
            hinge.UpperLimit = upper;
            hinge.Resistance = 0.2f;
        });
        return limb;
    }

    /// <summary>Adds a body that reaches from the limb's origin upwards, or downwards if the length is negative.</summary>
    private static void AddBody(SceneObject limb, float length, float width, int group)
    {
        limb.AddComponent<RigidBody>(body =>
        {
            body.Mass = MathF.Abs(length) * width * 20;
            body.AngularDrag = 1;
            body.Interpolation = Interpolation.Interpolate;
            body.StopsAtSurfaces = true;
        });
        limb.AddComponent<CapsuleCollider>(capsule =>
        {
            capsule.Radius = width / 2;
            capsule.Height = MathF.Abs(length);
            capsule.Offset = new Vector3(0, length / 2, 0);
            capsule.Group = group;
        });
    }
}
