namespace FumbleStar;

/// <summary>Raises an event while a limb is too fast or too far from its original position, and can put the limb back.</summary>
public sealed class ResetPosOnHighVelocity : Component
{
    public float UpdateDelay = 0.2f;       // seconds between two checks
    public float breakDistance = 225;      // squared distance from the original position above which OnJointBroke is raised
    public float breakVelocity = 250000;   // squared speed above which OnJointBroke is raised
    public bool resetPos = true;           // Reset also moves the limb back to its original position

    /// <summary>Raised at every check that finds the limb too far away or too fast.</summary>
    public readonly Listeners OnJointBroke = new();

    private RigidBody? rb;
    private Vector3 oriPosLocal;
    private Quaternion oriRotLocal;

    protected override void OnEnable() => StartRoutine(Watch());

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
