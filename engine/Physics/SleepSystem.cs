using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// Measures whether a body has come to rest, by its position. Its velocity isn't enough, because squeezed limbs jitter on the spot.
/// </summary>
internal struct RestDetector
{
    /// <summary>A body is calm if, for Time seconds, it has moved by less than Move units and turned by less than Turn radians.</summary>
    private const float Move = 0.03f, Turn = 0.1f, Time = 0.5f;

    /// <summary>
    /// A body is lively if it is faster than LivelySpeed, in units per second, or was woken within the last LivelyTime seconds. A lively
    /// body keeps all bodies of its group awake.
    /// </summary>
    private const float LivelySpeed = 0.3f, LivelyTime = 0.1f;

    private PlanePose place;
    private float stillSeconds;
    private bool isFast;

    public readonly bool IsCalm => stillSeconds > Time;
    public readonly bool IsLively => isFast || stillSeconds < 0;

    /// <summary>
    /// Number of the last call of <see cref="SleepSystem.PutToSleep"/> that has checked this body, so that no call checks it twice.
    /// </summary>
    public int LastCheck { get; set; }

    public void Reset() => stillSeconds = -LivelyTime;

    public void Update(RigidBody body, PlanePose now, float step)
    {
        // The time stays 0 while the body sleeps. So a body that was woken must be still for the whole time again.
        stillSeconds = body.Sleeping ? 0 : stillSeconds + step;
        isFast = body.Velocity.LengthSquared() > LivelySpeed * LivelySpeed;
        if (Vector2.DistanceSquared(now.Position, place.Position) < Move * Move && MathF.Abs(now.Angle - place.Angle) < Turn) return;
        place = now;
        stillSeconds = MathF.Min(stillSeconds, 0);
    }
}

/// <summary>
/// Stops simulating groups of connected or touching bodies when they lie on something and nearly all of them are calm. The solver's own
/// sleep system waits until nothing moves any more, which may never happen for a heap of ragdolls.
/// </summary>
internal sealed class SleepSystem
{
    /// <summary>The share of a group's bodies that may still move when the group is put to sleep.</summary>
    private const float RestlessShare = 0.2f;

    private readonly List<RigidBody> group = [];
    private int rounds;
    private bool isSupported;
    private bool isLively;

    public void PutToSleep(List<RigidBody> bodies)
    {
        rounds++;
        foreach (var body in bodies)
            if (body.RestDetector.IsCalm && body.RestDetector.LastCheck != rounds && IsGroupCalm(body))
                foreach (var member in group) member.Sleep();
    }

    private bool IsGroupCalm(RigidBody first)
    {
        group.Clear();
        isSupported = isLively = false;
        AddToGroup(first.Simulated);
        var restless = 0;
        for (var i = 0; i < group.Count; i++)
        {
            var body = group[i];
            if (!body.RestDetector.IsCalm) restless++;
            isLively |= body.RestDetector.IsLively;
            for (var edge = body.Simulated.ContactList; edge is not null; edge = edge.Next)
                if (edge.Contact.IsTouching) AddToGroup(edge.Other);
            for (var edge = body.Simulated.JointList; edge is not null; edge = edge.Next) AddToGroup(edge.Other);
        }
        return isSupported && !isLively && restless <= group.Count * RestlessShare;
    }

    private void AddToGroup(Body other)
    {
        if (other.BodyType != BodyType.Dynamic)
        {
            isSupported = true;
            isLively |= other.LinearVelocity != default || other.AngularVelocity != 0;
            return;
        }
        var body = (RigidBody)other.Tag;
        if (body.RestDetector.LastCheck == rounds) return;
        body.RestDetector.LastCheck = rounds;
        group.Add(body);
    }
}
