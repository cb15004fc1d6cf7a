namespace FumbleStar;

/// <summary>
/// A football player in a match. Extends the general character by kick-offs, yards, glances, facial expressions and reactions to scores.
/// </summary>
public partial class PlayerController : OVCharacterController
{
    // --- Set by the template ---

    public PlayerBehavior? behavior;
    public HelmetController? helmetController;
    public bool allowHelmetKnockOff = true;

    // --- State ---

    /// <summary>True while the character falls, lies on the ground or gets up.</summary>
    public bool isRagdolling => !IsAnimated;

    public bool facingForward => facingDirection == forward;
    public Direction CurrentFacingDirection => facingDirection;

    public PlayerState playerState
    {
        get => state;
        set => state = value;
    }

    public LevelSettings levelSetting => LevelTuning.Current;

    // --- Actions ---

    /// <summary>True if the character has scored a touchdown since the last kick-off.</summary>
    public bool playerScored;

    /// <summary>
    /// Value that the task SetBlocking has set. Nothing reads it: <see cref="OVCharacterController.blocking"/> is true while the character
    /// really blocks for a teammate.
    /// </summary>
    public bool isBlocking;

    /// <summary>True if the throw that is being aimed would land near the character. Only LaunchArchRenderer sets it.</summary>
    public bool receivingCatch;

    public bool preparingDropKick;

    public Ball? ballImHolding
    {
        get
        {
            foreach (var attachment in attachments)
            {
                if (!attachment.attachable.Destroyed && attachment.attachable.Object.Tag == "Ball")
                    return attachment.attachable.GetComponentInChildren<Ball>();
            }
            return null;
        }
    }

    /// <summary>Returns the top speed, which depends on the player's speed stat.</summary>
    protected internal override float TopSpeed(float velocity) => GetMaxVelocity(velocity);

    protected internal override bool AllowAttachment(AttachableController attachable) =>
        base.AllowAttachment(attachable) && LevelController.instance is not { preventBallCollection: true };

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (LevelController.instance is { } match) CountRushYards(match);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (LevelController.instance is not { } match) return;
        UpdateControlSwitch(match);
        if (IsAnimated) Glance(match);
        ChooseWhatToFace(match);
    }

    public void ClearButtonStates() => inputController.ClearButtonStates();
    public void ApplyButtonStates() => inputController.ApplyButtonStates();
}
