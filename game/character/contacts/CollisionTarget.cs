namespace FumbleStar;

/// <summary>
/// Marks a collider as part of a character: either of its body, which tackles can hit, or as the zone in which opponents can push it.
/// </summary>
public sealed class CollisionTarget : Component
{
    public OVCharacterController characterController = null!;

    /// <summary>True for a pushing zone, which tackles can't hit.</summary>
    public bool engageable;

    protected override void OnWake() => characterController = GetComponentInParent<OVCharacterController>()!;
}
