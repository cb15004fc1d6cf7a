namespace FumbleStar;

/// <summary>
/// Collider with which a character tackles. While enabled, it reports the other characters that it touches, in every physics step.
/// </summary>
public sealed class CharacterCollisionDetector : Component
{
    public enum ColliderSetting { Trigger = 0, Collision = 1 }

    public bool enableDetection;

    /// <summary>Kind of contact that is reported: overlaps of triggers, or collisions.</summary>
    public ColliderSetting colliderSetting;

    /// <summary>True to report only colliders with one of <see cref="detectTags"/>.</summary>
    public bool detectByTag;

    /// <summary>True to ignore characters that fall, lie or get up.</summary>
    public bool ignoreRagdolls;

    public string[] detectTags = [];

    /// <summary>
    /// Raised for each touch. The arguments are the tackler's collider, the collider that it touches, and the point of contact.
    /// </summary>
    public readonly Listeners<Collider, Collider, Vector3> OnCollisionDetected = new();

    public OVCharacterController? characterController;
    public Collider? collider;

    protected override void OnWake()
    {
        characterController = GetComponentInParent<OVCharacterController>();
        collider ??= GetComponent<Collider>();
    }

    protected override void OnTriggerBegin(Collider other) => OnOverlap(other);
    protected override void OnTriggerStay(Collider other) => OnOverlap(other);
    protected override void OnContactBegin(Contact contact) => OnCollision(contact.Other);
    protected override void OnContactStay(Contact contact) => OnCollision(contact.Other);

    private void OnOverlap(Collider other)
    {
        if (colliderSetting != ColliderSetting.Trigger || !IsDetectable(other)) return;
        if (!detectByTag || detectTags.Contains(other.Object.Tag)) Report(other);
    }

    /// <summary>Reports a collision. If detectTags lists a tag twice, the event is raised twice.</summary>
    private void OnCollision(Collider other)
    {
        if (colliderSetting != ColliderSetting.Collision || !IsDetectable(other)) return;
        if (!detectByTag) Report(other);
        else
            foreach (var tag in detectTags)
                if (tag == other.Object.Tag) Report(other);
    }

    private bool IsDetectable(Collider other) =>
        enableDetection && characterController is not null
        && other.Object.GetComponent<CollisionTarget>() is { engageable: false } target
        && target.characterController != characterController
        && !(ignoreRagdolls && !target.characterController.IsAnimated);

    private void Report(Collider other) => OnCollisionDetected.Invoke(collider!, other, other.ClosestPoint(Transform.Position));
}
