namespace Orvane.Character;

/// <summary>Hears the events of the clips, which call these methods by their names, and lets the character do what they say.</summary>
public sealed class OVCharacterAnimationEvent : Component
{
    public OVCharacterController? characterController;

    public void ThrowAttachable() => characterController?.AnimationThrow();

    /// <summary>Kicks say when the boot meets the ball; the ball itself is let go of as in a throw.</summary>
    public void KickAttachable() { }

    public void ForceRagdoll() => characterController?.Ragdoll(transferAnchorVelocity: true);
    public void TackleRagdoll() => characterController?.TackleRagdoll();

    /// <summary>Takes effect in the character's next frame.</summary>
    public void SetIdleState()
    {
        if (characterController is not null) characterController.state = PlayerState.Idling;
    }

    public void StopChargingThrow() => characterController?.StopChargingThrow();
    public void ActionFinished() => characterController?.ActionFinished();
    public void Jump() => characterController?.AnimationJump();
}
