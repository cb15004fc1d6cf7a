namespace FumbleStar;

/// <summary>The ball in play: who threw it, how it flies, and how it bounces. Who holds its attachable has it.</summary>
public sealed class Ball : Component
{
    /// <summary>Seconds after a throw in which nothing it touches stops it from pointing where it flies.</summary>
    private const float OrientationPause = 1.2f;

    /// <summary>The share of its spin that the ball loses in a second, times the spin.</summary>
    private const float SpinDecay = 10;

    private static readonly PhysicsMaterial bounceMaterial = new() { Friction = 0.5f, Bounciness = 0.55f, BounceCombine = MaterialCombine.Maximum };
    private static readonly PhysicsMaterial noBounceMaterial = new() { Bounciness = 0, BounceCombine = MaterialCombine.Minimum };

    /// <summary>Raised at each contact with the ground.</summary>
    public event Action? OnBallHitGround;

    // --- Wired by the template ---

    public RigidBody rb = null!;
    public Collider ballCollider = null!;
    public AttachableController attachableController = null!;
    public SpriteRenderer ballRenderer = null!;

    // --- Its flight ---

    public OVCharacterController? Thrower;

    /// <summary>Where along the field it was thrown.</summary>
    public float ThrowPosX;

    public bool inThrow, inKick, grounded;
    public bool orientBallInDirectionOfTravel;
    public bool rocketActive;

    /// <summary>While it is above 0 nobody can hold it.</summary>
    public float preventCatchTimer;

    private int looseOrder;
    private bool preventResettingOrientation;
    private float spin;
    private Routine? orientationPause;

    public OVCharacterController? Owner => attachableController.owner.OrNull();

    /// <summary>Its own weight: the world's, times what the level makes of it.</summary>
    public Vector3 gravity => World.Physics.Gravity * (LevelController.instance?.levelSetting.gravityMultiplier ?? 1);

    protected override void OnWake()
    {
        rb.UseGravity = false;
        ballCollider.Material = bounceMaterial;
        looseOrder = ballRenderer.SortingOrder;
        attachableController.OnAttachment += Attach;
        attachableController.OnDetachment += Detach;
        OVCharacterController.OnCharacterReleasedThrow += OwnerThrows;
        OVCharacterController.OnCharacterQuickThrow += OwnerThrows;
        OVCharacterController.OnCharacterReleasedLongThrow += BeginThrow;
        OVCharacterController.OnAttachmentDropped += StopPointing;
        OVCharacterController.OnCharacterWithAttachmentTackled += JumpUp;
    }

    protected override void OnDestroy()
    {
        attachableController.OnAttachment -= Attach;
        attachableController.OnDetachment -= Detach;
        OVCharacterController.OnCharacterReleasedThrow -= OwnerThrows;
        OVCharacterController.OnCharacterQuickThrow -= OwnerThrows;
        OVCharacterController.OnCharacterReleasedLongThrow -= BeginThrow;
        OVCharacterController.OnAttachmentDropped -= StopPointing;
        OVCharacterController.OnCharacterWithAttachmentTackled -= JumpUp;
    }

    // --- In the hand and out of it ---

    private void Attach(AttachableController attachable)
    {
        rb.Kinematic = true;
        ballCollider.Material = noBounceMaterial;
        ballCollider.Enabled = false;
        rb.Transform.LocalPosition = Vector3.Zero;
        rb.Transform.LocalRotation = Angles.InPlane(LevelController.instance?.levelSetting.ballHoldAngle ?? 0);
        inKick = inThrow = false;
        Thrower = null;
        spin = 0;
        SetRendererOrderToOwner();
    }

    /// <summary>An arm that is raised passes behind the head, and the ball with it.</summary>
    protected override void OnLateFrame() => SetRendererOrderToOwner();

    /// <summary>Shows it between the holder's body and fingers.</summary>
    public void SetRendererOrderToOwner()
    {
        if (Owner?.frontArmRenderer is { } arm) ballRenderer.SortingOrder = arm.SortingOrder - 1;
    }

    private void Detach(AttachableController attachable)
    {
        rb.Kinematic = false;
        rb.CollisionDetection = CollisionDetection.ContinuousDynamic;
        ballCollider.Material = bounceMaterial;
        ballCollider.Enabled = true;
        ballRenderer.SortingOrder = looseOrder;
    }

    // --- Throws ---

    private void OwnerThrows(OVCharacterController thrower)
    {
        if (thrower == Owner) BeginThrow(thrower);
    }

    private void BeginThrow(OVCharacterController thrower)
    {
        Thrower = thrower;
        ThrowPosX = rb.Position.X;
        inKick = false;
        inThrow = true;
        orientBallInDirectionOfTravel = true;
        RestartRoutine(ref orientationPause, KeepOrientation());
    }

    private IEnumerator<Wait> KeepOrientation()
    {
        preventResettingOrientation = true;
        yield return Wait.Seconds(OrientationPause);
        preventResettingOrientation = false;
    }

    /// <summary>A throw with too much in it burns.</summary>
    public void RocketRelease() => rocketActive = true;

    private void StopPointing(OVCharacterController character, AttachableController attachable)
    {
        if (attachable == attachableController) orientBallInDirectionOfTravel = false;
    }

    /// <summary>The ball of somebody who is brought down jumps away.</summary>
    private void JumpUp(OVCharacterController tackled)
    {
        var range = LevelController.instance?.levelSetting.ballUpwardforceWhenTackled ?? Vector2.One;
        rb.AngularVelocity = World.Chance.Range(-1f, 1f) * Angles.ToDegrees;
        rb.Velocity *= World.Chance.Range(range.X, range.Y);
    }

    public void Spin(float speed) => spin += speed;

    // --- Flying ---

    protected override void OnFrame()
    {
        if (preventCatchTimer > 0) preventCatchTimer -= Clock.Delta;
    }

    protected override void OnPhysicsStep()
    {
        if (Owner is not null) return;
        rb.AddForce(gravity, ForceMode.Acceleration);
        if (orientBallInDirectionOfTravel && rb.Velocity != Vector3.Zero)
            rb.Rotation = Angles.InPlane(MathF.Atan2(rb.Velocity.Y, rb.Velocity.X) * Angles.ToDegrees);
        else if (spin != 0) rb.Rotation *= Angles.InPlane(spin);
        if (spin > 0) spin -= spin * SpinDecay * Clock.PhysicsStep;
    }

    /// <summary>Called by the object that carries the body.</summary>
    internal void Touch(Contact contact)
    {
        if (contact.Other.Object.Tag == "Ground")
        {
            OnBallHitGround?.Invoke();
            grounded = true;
            inKick = inThrow = rocketActive = false;
            Thrower = null;
        }
        if (!preventResettingOrientation) orientBallInDirectionOfTravel = false;
    }
}

/// <summary>Tells the ball what its body touches.</summary>
public sealed class BallCollisionsController : Component
{
    public Ball ballController = null!;

    protected override void OnContactBegin(Contact contact) => ballController.Touch(contact);
}
