namespace Engine;

/// <remarks>
/// Contact callbacks come after the bodies have moved, on the components of the collider's object and of its body's object,
/// on both sides: first for contacts that ended, then for those that began, then for those that last.
/// They may change bodies and joints, switch objects on and off and destroy them.
/// When one side is switched off or destroyed, the contact ends for the other.
/// </remarks>
public abstract partial class Component
{
    protected virtual void OnContactBegin(Contact contact) { }

    /// <summary>Once each physics step while the contact lasts.</summary>
    protected virtual void OnContactStay(Contact contact) { }

    protected virtual void OnContactEnd(Contact contact) { }

    /// <summary>Another collider came into a trigger, or the own trigger met it.</summary>
    protected virtual void OnTriggerBegin(Collider other) { }

    /// <summary>Once each physics step while they overlap.</summary>
    protected virtual void OnTriggerStay(Collider other) { }

    /// <summary>They overlap no longer. The other may have been destroyed already.</summary>
    protected virtual void OnTriggerEnd(Collider other) { }

    internal void Touched(CallbackKinds what, Contact contact, Collider other)
    {
        if (!IsLive || Destroyed) return;
        try
        {
            switch (what)
            {
                case CallbackKinds.ContactBegin: OnContactBegin(contact); break;
                case CallbackKinds.ContactStay: OnContactStay(contact); break;
                case CallbackKinds.ContactEnd: OnContactEnd(contact); break;
                case CallbackKinds.TriggerBegin: OnTriggerBegin(other); break;
                case CallbackKinds.TriggerStay: OnTriggerStay(other); break;
                case CallbackKinds.TriggerEnd: OnTriggerEnd(other); break;
            }
        }
        catch (Exception fault) { World.LogException(fault, this); }
    }
}
