namespace FumbleStar;

/// <summary>Pulls its body towards another thing: by a force that grows with the way, or by its speed.</summary>
public class FollowTargetWithForce : Component
{
    public enum ForceMode { velocity = 0, force = 1 }

    public bool use = true;
    public ForceMode forceMode;
    public float pullVelocity = 15; // speed for each unit of the way
    public float pullForce = 15;    // force for each unit of the way
    public Transform? target;

    private RigidBody? body;

    protected override void OnStart() => body = GetComponent<RigidBody>();

    protected override void OnPhysicsStep()
    {
        if (use) Pull();
    }

    protected void Pull()
    {
        if (body is null || target is null) return;
        var way = (target.Position - Transform.Position) with { Z = 0 };
        if (forceMode == ForceMode.force) body.AddForce(way * pullForce);
        else body.Velocity = way * pullVelocity;
    }
}

/// <summary>The same, for many at once: it need not pull in every physics step.</summary>
public sealed class FollowTargetWithForce3D : FollowTargetWithForce
{
    /// <summary>Counts for all of them.</summary>
    public static int UpdateEveryNFrames = 1;

    private int frameCount;

    protected override void OnPhysicsStep()
    {
        if (!use || ++frameCount != UpdateEveryNFrames) return;
        frameCount = 0;
        Pull();
    }
}
