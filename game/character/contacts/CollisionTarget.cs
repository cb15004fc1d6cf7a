namespace FumbleStar;

/// <summary>Says whose collider this is: part of a body that tackles hit, or the zone in which a character can be pushed.</summary>
public sealed class CollisionTarget : Component
{
    public OVCharacterController characterController = null!;

    /// <summary>A zone for pushing; it is never hit.</summary>
    public bool engageable;

    protected override void OnWake() => characterController = GetComponentInParent<OVCharacterController>()!;
}
