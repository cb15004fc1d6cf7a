namespace Orvane.Character;

/// <remarks>What characters tell. Each event serves all of them; the first argument says who it was.</remarks>
public partial class OVCharacterController
{
    public static event Action<OVCharacterController, PlayerState>? OnCharacterStateChanged;
    internal void TellStateChanged(PlayerState now) => OnCharacterStateChanged?.Invoke(this, now);

    // --- Moving ---

    public static event Action<OVCharacterController, Direction>? OnCharacterStartedRunning;
    internal void TellStartedRunning(Direction direction) => OnCharacterStartedRunning?.Invoke(this, direction);

    public static event Action<OVCharacterController, Direction>? OnCharacterStoppedRunning;
    internal void TellStoppedRunning(Direction direction)
    {
        OnCharacterStoppedRunning?.Invoke(this, direction);
        StoppedRunningCallback();
    }

    public static event Action<OVCharacterController, Direction>? OnCharacterChangedDirection;
    internal void TellChangedDirection(Direction direction) => OnCharacterChangedDirection?.Invoke(this, direction);

    public static event Action<OVCharacterController, Direction>? OnCharacterJumped;
    internal void TellJumped()
    {
        OnCharacterJumped?.Invoke(this, facingDirection);
        CharacterJumpCallback();
    }

    /// <summary>The boots are back on the ground: where, and how fast it came.</summary>
    public static event Action<OVCharacterController, Vector3, Vector3>? OnCharacterLanded;
    internal void TellLanded(Vector3 position, Vector3 velocity) => OnCharacterLanded?.Invoke(this, position, velocity);

    /// <summary>It has come into one of its <see cref="triggerEvents"/>.</summary>
    public static event Action<OVCharacterController, string>? OnCharacterTriggerEvent;
    internal void TellTriggerEvent(string name) => OnCharacterTriggerEvent?.Invoke(this, name);

    // --- Falling ---

    public static event Action<OVCharacterController>? OnCharacterRagdollState;
    internal void TellRagdoll()
    {
        OnCharacterRagdollState?.Invoke(this);
        CharacterIsRagdollCallback();
    }

    public static event Action<OVCharacterController, Vector3, Vector3>? OnRagdollLanded;
    internal void TellRagdollLanded(Vector3 position) => OnRagdollLanded?.Invoke(this, position, bodyVelocity);

    public static event Action<OVCharacterController>? OnCharacterAnimatedState;
    internal void TellAnimated()
    {
        OnCharacterAnimatedState?.Invoke(this);
        CharacterIsAnimatedCallback();
    }

    /// <summary>It has hit another one.</summary>
    public static event Action<OVCharacterController, OVCharacterController>? OnCharacterCollision;
    internal void TellCollision(OVCharacterController other) => OnCharacterCollision?.Invoke(this, other);

    public static event Action<OVCharacterController>? OnCharacterWithAttachmentTackled;
    internal void TellTackledWithAttachment() => OnCharacterWithAttachmentTackled?.Invoke(this);

    // --- The ball ---

    public static event Action<OVCharacterController, AttachableController>? OnAttachmentAttached;
    internal void TellAttached(AttachableController attachable) => OnAttachmentAttached?.Invoke(this, attachable);

    public static event Action<OVCharacterController, AttachableController>? OnAttachmentDetached;
    internal void TellDetached(AttachableController attachable) => OnAttachmentDetached?.Invoke(this, attachable);

    /// <summary>A catch has become a fumble.</summary>
    public static event Action<OVCharacterController, AttachableController>? OnAttachmentFumble;
    internal void TellFumble(AttachableController attachable)
    {
        OnAttachmentFumble?.Invoke(this, attachable);
        CharacterFumbleCallback();
    }

    public static event Action<OVCharacterController, AttachableController>? OnAttachmentDropped;
    internal void TellDropped(AttachableController attachable) => OnAttachmentDropped?.Invoke(this, attachable);

    public static event Action<OVCharacterController>? OnCharacterQuickThrow;
    internal void TellQuickThrow()
    {
        OnCharacterQuickThrow?.Invoke(this);
        CharacterQuickThrowCallback();
    }

    public static event Action<OVCharacterController>? OnCharacterStartedChargingThrow;
    internal void TellStartedChargingThrow() => OnCharacterStartedChargingThrow?.Invoke(this);

    public static event Action<OVCharacterController>? OnCharacterReleasedThrow;
    internal void TellReleasedThrow() => OnCharacterReleasedThrow?.Invoke(this);

    public static event Action<OVCharacterController>? OnCharacterReleasedLongThrow;
    internal void TellReleasedLongThrow() => OnCharacterReleasedLongThrow?.Invoke(this);

    public static event Action<OVCharacterController>? OnCharacterCancelledThrow;
    internal void TellCancelledThrow() => OnCharacterCancelledThrow?.Invoke(this);

    // --- For kinds of characters that do more: called at the same moments ---

    /// <summary>The anchor has begun or ceased to touch something with this tag.</summary>
    protected internal virtual void HitColliderTagCallback(string tag, Vector3 point, Vector3 velocity) { }
    protected internal virtual void CharacterJumpCallback() { }
    protected internal virtual void CharacterFlipCallback() { }
    protected internal virtual void CharacterTackleCallback() { }
    protected internal virtual void CharacterChargingThrowCallback() { }
    protected internal virtual void CharacterThrowCallback() { }
    protected internal virtual void CharacterQuickThrowCallback() { }
    protected internal virtual void CharacterPuntCallback() { }
    protected internal virtual void CharacterIsRagdollCallback() { }
    protected internal virtual void CharacterIsAnimatedCallback() { }
    protected internal virtual void StoppedRunningCallback() { }
    protected internal virtual void CharacterCollisionCallback(OVCharacterController tackler, OVCharacterController tackled) { }
    protected internal virtual void CharacterCollisionCallback(OVCharacterController otherCharacter, Vector3 point) { }
    protected internal virtual void CharacterTackledCallback() { }
    protected internal virtual void CharacterFumbleCallback() { }
    protected internal virtual void CharacterAttachedAttachableCallback() { }

    /// <summary>Whether it can hold on to what it is about to catch. If not, it has fumbled.</summary>
    protected internal virtual bool AllowAttachment(AttachableController attachable) => fumbling.Holds(attachable);
}
