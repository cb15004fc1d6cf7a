namespace FumbleStar;

/// <summary>A character that plays football in a match.</summary>
public class PlayerController : OVCharacterController
{
    /// <summary>It belongs to team 1, which attacks to the right.</summary>
    public bool isPlayer1
    {
        get => inputController.isPlayer1;
        set => inputController.isPlayer1 = value;
    }

    public bool isUserControlling
    {
        get => inputController.isUserControlling;
        set => inputController.isUserControlling = value;
    }

    /// <summary>It lies or falls, or is just getting up.</summary>
    public bool isRagdolling => ragdollHelper.currentRagdollState != RagdollHelper.CharacterRagdollState.Animated;

    public bool facingForward => facingDirection == forward;

    public Ball? ballImHolding
    {
        get
        {
            foreach (var attachment in attachments)
                if (attachment.attachable.Object.Tag == "Ball") return attachment.attachable.GetComponentInChildren<Ball>();
            return null;
        }
    }

    /// <summary>Fast players run faster.</summary>
    protected internal override float TopSpeed(float velocity) => GetMaxVelocity(velocity);

    protected internal override bool AllowAttachment(AttachableController attachable) =>
        base.AllowAttachment(attachable) && LevelController.instance is not { preventBallCollection: true };
}
