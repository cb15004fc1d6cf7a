namespace FumbleStar;

/// <summary>Pulls the object's rigid body towards a target, with a force or speed proportional to the distance.</summary>
public class FollowTargetWithForce : Component
{
    public enum ForceMode { velocity = 0, force = 1 }

    public bool use = true;
    public ForceMode forceMode;
    public float pullVelocity = 15; // speed of the pull per unit of distance to the target
    public float pullForce = 15;    // force of the pull per unit of distance to the target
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
        var offset = (target.Position - Transform.Position) with { Z = 0 };
        if (forceMode == ForceMode.force) body.AddForce(offset * pullForce);
        else body.Velocity = offset * pullVelocity;
    }
}

/// <summary>
/// Pulls the object's rigid body towards a target in every n-th physics step only, which saves time if there are many such objects. The
/// game doesn't use it.
/// </summary>
public sealed class FollowTargetWithForce3D : FollowTargetWithForce
{
    /// <summary>Physics steps from one pull to the next, for all objects.</summary>
    public static int UpdateEveryNFrames = 1;

    private int frameCount;

    protected override void OnPhysicsStep()
    {
        if (!use || ++frameCount != UpdateEveryNFrames) return;
        frameCount = 0;
        Pull();
    }
}
