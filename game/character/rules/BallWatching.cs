namespace Orvane.Character;

/// <summary>Turns the head towards the ball. For a ball overhead, the character raises an arm and sometimes jumps.</summary>
internal sealed class BallWatching(OVCharacterController character)
{
    // Limits within which a ball is overhead: horizontal distance from the neck, then least and greatest height above the neck.
    private const float OverheadWidth = 1, LowestOverhead = 0.4f, HighestOverhead = 2;

    private static readonly Vector2 ArmRaisedTime = new(0.4f, 0.6f); // least and greatest seconds for which the arm stays raised

    private bool isLooking = true;
    private float untilChange;
    private float untilJump;
    private float angle;
    private Routine? lowerArmRoutine;

    private OVCharacterSettings Settings => character.settings;

    public void PreventJump(float seconds) => untilJump = MathF.Max(untilJump, seconds);

    /// <summary>Turns the head towards the ball. Called late in each frame, after the animation.</summary>
    public void TurnHead()
    {
        var seconds = character.Clock.Delta;
        untilJump -= seconds;
        ToggleLooking(seconds);
        if (!character.IsAnimated)
        {
            angle = 0; // a fallen character can't turn its head, as physics moves the neck
            return;
        }
        var targetAngle = Ball is { } ball ? WatchBall(ball) : 0;
        // lookAtAttachableLerpSpeed is the share of the angle that the head turns in 1/60 second, converted here to this frame's length.
        angle += (targetAngle - angle) * (1 - MathF.Pow(1 - Settings.lookAtAttachableLerpSpeed, seconds * 60));
        if (MathF.Abs(angle) > 0.1f) character.bones.neck.LocalRotation *= Angles.AroundZ(angle);
    }

    private void ToggleLooking(float seconds)
    {
        if (!Settings.lookAtAttachableUseTimer || (untilChange -= seconds) > 0) return;
        isLooking = !isLooking;
        untilChange = character.World.GameRandom.Range(Settings.lookAtAttachableTime);
    }

    /// <summary>Ball that the character looks at; null for none.</summary>
    private SceneObject? Ball
    {
        get
        {
            if (!Settings.lookAtAttachables || !isLooking || character.headFlipped || character.state == PlayerState.Tackling) return null;
            if (LevelController.instance is not { gameState: GameState.playing }) return null;
            if (!Settings.lookAtAttachableAlways && !(Settings.lookAtAttachableWhenCatching && character.catching.Target is not null))
                return null;
            return character.catching.Closest is { } ball && MathF.Abs(VectorTo(ball).X) <= Settings.lookAtAttachableRadius ? ball : null;
        }
    }

    private Vector3 VectorTo(SceneObject ball) => ball.Transform.Position - character.bones.neck.Position;

    /// <returns>Degrees by which the head should turn up.</returns>
    private float WatchBall(SceneObject ball)
    {
        var offset = VectorTo(ball);
        if (MathF.Abs(offset.X) < OverheadWidth && offset.Y is > LowestOverhead and < HighestOverhead) ReachUp();
        var ahead = offset.X * character.facingDirection.Sign();
        if (ahead <= 0) return 0;
        var elevation = MathF.Atan2(offset.Y, ahead) * Angles.ToDegrees;
        if (character.forward == Direction.Left && ahead <= Settings.lookAtAttachableCloseXRange
            && elevation >= Settings.lookAtAttachableMinBallAngleAtCloseXRange) return 0;
        return Math.Clamp(elevation, Settings.lookAtAttachableMinNeckAngle, Settings.lookAtAttachableMaxNeckAngle);
    }

    private void ReachUp()
    {
        if (!Settings.reachForOverheadAttachable || character.preventReachingForAttachment) return;
        if (lowerArmRoutine is null or { Done: true })
        {
            character.RaiseArm();
            var lowering = Wait.Seconds(character.World.GameRandom.Range(ArmRaisedTime)).Then(character.LowerArm);
            character.RestartRoutine(ref lowerArmRoutine, lowering);
        }
        if (!Settings.jumpForOverheadAttachable || untilJump > 0 || !character.onGround || character.stateForces.StartedThisStep) return;
        if (character.state is PlayerState.Jumping or PlayerState.Hop or PlayerState.Tackling) return;
        PreventJump(seconds: 1);
        character.anchorRigidbody.AddForce(new Vector3(0, Settings.jumpForOverheadAttachableForce, 0), ForceMode.Impulse);
    }
}
