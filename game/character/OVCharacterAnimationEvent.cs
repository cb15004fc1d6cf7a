namespace Orvane.Character;

/// <summary>Receives the events of animation clips, which call these methods by name, and passes them on to the character.</summary>
public sealed class OVCharacterAnimationEvent : Component
{
    public OVCharacterController? characterController;

    public void ThrowAttachable() => characterController?.AnimationThrow();

    /// <summary>
    /// Called by kick clips when the boot meets the ball. Has no effect, as the ball is released by <see cref="ThrowAttachable"/>.
    /// </summary>
    public void KickAttachable() { }

    public void ForceRagdoll() => characterController?.Ragdoll(transferAnchorVelocity: true);
    public void TackleRagdoll() => characterController?.TackleRagdoll();

    /// <summary>Puts the character into the idle state. The settings of that state are applied in the next frame.</summary>
    public void SetIdleState()
    {
        if (characterController is not null) characterController.state = PlayerState.Idling;
    }

    public void StopChargingThrow() => characterController?.StopChargingThrow();
    public void ActionFinished() => characterController?.ActionFinished();
    public void Jump() => characterController?.AnimationJump();
}
