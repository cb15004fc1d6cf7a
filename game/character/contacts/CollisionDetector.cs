namespace Orvane.Character;

public enum CollisionState { Entered = 0, Exited = 1, Stay = 2 }

/// <summary>Raises events when the colliders of a rigid body begin, continue or stop touching other colliders.</summary>
public sealed class CollisionDetector : Component
{
    public readonly Listeners<CollisionDetector, Contact, CollisionState> OnCollisionChanged = new(), OnCollisionStayed = new();
    public readonly Listeners<CollisionDetector, Collider, CollisionState> OnTriggerChanged = new(), OnTriggerStayed = new();

    protected override void OnContactBegin(Contact contact) => OnCollisionChanged.Invoke(this, contact, CollisionState.Entered);
    protected override void OnContactEnd(Contact contact) => OnCollisionChanged.Invoke(this, contact, CollisionState.Exited);
    protected override void OnContactStay(Contact contact) => OnCollisionStayed.Invoke(this, contact, CollisionState.Stay);
    protected override void OnTriggerBegin(Collider other) => OnTriggerChanged.Invoke(this, other, CollisionState.Entered);
    protected override void OnTriggerEnd(Collider other) => OnTriggerChanged.Invoke(this, other, CollisionState.Exited);
    protected override void OnTriggerStay(Collider other) => OnTriggerStayed.Invoke(this, other, CollisionState.Stay);
}
