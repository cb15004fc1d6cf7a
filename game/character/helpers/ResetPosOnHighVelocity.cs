namespace FumbleStar;

/// <summary>
/// Watches a limb of a figure: one that has left its place too far, or flies off too fast, is reported, and can be put back.
/// </summary>
public sealed class ResetPosOnHighVelocity : Component
{
    public float UpdateDelay = 0.2f;       // seconds between two looks
    public float breakDistance = 225;      // squared distance from its place that is too far
    public float breakVelocity = 250000;   // squared speed that is too fast
    public bool resetPos = true;           // Reset puts it back to its place, too

    /// <summary>Told at every look that finds it gone.</summary>
    public readonly Listeners OnJointBroke = new();

    private RigidBody? rb;
    private Vector3 oriPosLocal;
    private Quaternion oriRotLocal;

    protected override void OnEnable() => StartRoutine(Watch());

    /// <summary>Takes its present place as the right one.</summary>
    protected override void OnStart()
    {
        rb = GetComponent<RigidBody>();
        oriPosLocal = Transform.LocalPosition;
        oriRotLocal = Transform.LocalRotation;
    }

    private IEnumerator<Wait> Watch()
    {
        while (true)
        {
            CheckJointPosAndVelocity();
            yield return Wait.Seconds(UpdateDelay);
        }
    }

    public void CheckJointPosAndVelocity()
    {
        if (rb is null) return;
        var distance = (Transform.LocalPosition - oriPosLocal).LengthSquared();
        if (distance > breakDistance || rb.Velocity.LengthSquared() > breakVelocity) OnJointBroke.Invoke();
    }

    public void Reset()
    {
        if (rb is null) return;
        rb.Velocity = Vector3.Zero;
        rb.AngularVelocity = 0;
        if (!resetPos) return;
        Transform.LocalPosition = oriPosLocal;
        Transform.LocalRotation = oriRotLocal;
    }
}
