namespace FumbleStar;

/// <summary>
/// Marks a collider as part of a character. It is either a part of the body, which tackles can hit, or the zone in which opponents can
/// push.
/// </summary>
public sealed class CollisionTarget : Component
{
    public OVCharacterController characterController = null!;

    /// <summary>True for a pushing zone, which tackles can't hit.</summary>
    public bool engageable;

    protected override void OnWake() => characterController = GetComponentInParent<OVCharacterController>()!;
}
