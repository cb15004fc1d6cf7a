namespace FumbleStar;

/// <summary>
/// The character of a match: what a football player adds to somebody who can run and fall. Its further stories stand beside it:
/// kick-offs, the computer's moves and yards in Play, where it looks in Looks, and what follows from all that happens in Reactions.
/// </summary>
public partial class PlayerController : OVCharacterController
{
    // --- Wired where it is dressed ---

    public PlayerBehavior? behavior;
    public HelmetController? helmetController;
    public bool allowHelmetKnockOff = true;

    // --- How it is ---

    /// <summary>It lies or falls, or is just getting up.</summary>
    public bool isRagdolling => !IsAnimated;

    public bool facingForward => facingDirection == forward;
    public Direction CurrentFacingDirection => facingDirection;

    public PlayerState playerState
    {
        get => state;
        set => state = value;
    }

    public LevelSettings levelSetting => LevelTuning.Present;

    // --- What it has done ---

    /// <summary>It has carried the ball home since the last kick-off.</summary>
    public bool playerScored;

    /// <summary>It hangs about a teammate who aims, or runs for the ball; others write this.</summary>
    public bool isBlocking, receivingCatch;

    public bool preparingDropKick;

    public Ball? ballImHolding
    {
        get
        {
            foreach (var attachment in attachments)
                if (!attachment.attachable.Destroyed && attachment.attachable.Object.Tag == "Ball") return attachment.attachable.GetComponentInChildren<Ball>();
            return null;
        }
    }

    /// <summary>Fast players run faster.</summary>
    protected internal override float TopSpeed(float velocity) => GetMaxVelocity(velocity);

    protected internal override bool AllowAttachment(AttachableController attachable) =>
        base.AllowAttachment(attachable) && LevelController.instance is not { preventBallCollection: true };

    protected override void OnFrame()
    {
        base.OnFrame();
        if (LevelController.instance is not { } match) return;
        FollowControlSwitch(match);
        CountRushYards(match);
        if (IsAnimated) Glance(match);
        ChooseWhatToFace(match);
    }

    public void ClearButtonStates() => inputController.ClearButtonStates();
    public void ApplyButtonStates() => inputController.ApplyButtonStates();
}
