namespace Engine;

/// <remarks>
/// Contact callbacks are called after the bodies have moved, for both colliders: on the components of the collider's object and on those of
/// its body's object. Contacts that have ended come first, then new ones, then those that continue.
/// Callbacks may change bodies and joints, and activate, deactivate or destroy objects.
/// If one collider is disabled or destroyed, the contact ends for the other.
/// </remarks>
public abstract partial class Component
{
    protected virtual void OnContactBegin(Contact contact) { }

    /// <summary>Called in each physics step while the contact lasts.</summary>
    protected virtual void OnContactStay(Contact contact) { }

    protected virtual void OnContactEnd(Contact contact) { }

    /// <summary>Called when another collider starts to overlap with this one, if at least one of them is a trigger.</summary>
    protected virtual void OnTriggerBegin(Collider other) { }

    /// <summary>Called in each physics step while the colliders overlap.</summary>
    protected virtual void OnTriggerStay(Collider other) { }

    /// <summary>Called when the colliders no longer overlap. The other one may be destroyed.</summary>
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
