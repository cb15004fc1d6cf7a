namespace FumbleStar;

public enum CharacterAttachmentPoint { LeftHand = 0, RightHand = 1, LeftFoot = 2, RightFoot = 3, Head = 4, Chest = 5 }

/// <summary>Hand that catches objects which touch it, if its character can catch now.</summary>
public sealed class AttachableCollector : Component
{
    public CharacterAttachmentPoint attachmentPoint;
    public OVCharacterController characterController = null!;

    protected override void OnStart() => characterController = GetComponentInParent<OVCharacterController>()!;

    protected override void OnTriggerStay(Collider other)
    {
        if (!characterController.trackingAttachables || characterController.preventCatchingTimer > 0) return;
        if (other.Object.GetComponentInChildren<AttachableController>() is { owner: null } attachable)
            characterController.AttachAttachable(this, attachable);
    }
}
