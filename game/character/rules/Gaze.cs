namespace Orvane.Character;

/// <summary>Turns the head towards the ball. For a ball overhead, the character raises an arm and sometimes jumps.</summary>
internal sealed class Gaze(OVCharacterController character)
{
    // Where a ball counts as overhead, relative to the neck.
    private const float OverheadWidth = 1, LowestOverhead = 0.4f, HighestOverhead = 2;

    private static readonly Vector2 ReachTime = new(0.4f, 0.6f);

    private bool isLooking = true;
    private float untilChange;
    private float untilJump;
    private float angle;
    private Routine? lowerArmRoutine;

    private OVCharacterSettings Settings => character.settings;

    public void PreventJump(float seconds) => untilJump = MathF.Max(untilJump, seconds);

    /// <summary>Called late in each frame, after the animation.</summary>
    public void Follow()
    {
        var passed = character.Clock.Delta;
        untilJump -= passed;
        AlternateGaze(passed);
        if (!character.IsAnimated)
        {
            angle = 0; // physics moves the neck of a ragdoll
            return;
        }
        var goal = Ball is { } ball ? Watch(ball) : 0;
        // The setting is a share per 1/60 second, so it is converted to the length of this frame.
        angle += (goal - angle) * (1 - MathF.Pow(1 - Settings.lookAtAttachableLerpSpeed, passed * 60));
        if (MathF.Abs(angle) > 0.1f) character.bones.neck.LocalRotation *= Angles.AroundZ(angle);
    }

    private void AlternateGaze(float passed)
    {
        if (!Settings.lookAtAttachableUseTimer || (untilChange -= passed) > 0) return;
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
            if (!Settings.lookAtAttachableAlways && !(Settings.lookAtAttachableWhenCatching && character.catching.Target is not null)) return null;
            return character.catching.Closest is { } ball && MathF.Abs(WayTo(ball).X) <= Settings.lookAtAttachableRadius ? ball : null;
        }
    }

    private Vector3 WayTo(SceneObject ball) => ball.Transform.Position - character.bones.neck.Position;

    /// <returns>Degrees by which the head should turn up.</returns>
    private float Watch(SceneObject ball)
    {
        var way = WayTo(ball);
        if (MathF.Abs(way.X) < OverheadWidth && way.Y is > LowestOverhead and < HighestOverhead) ReachUp();
        var ahead = way.X * character.facingDirection.Sign();
        if (ahead <= 0) return 0;
        var above = MathF.Atan2(way.Y, ahead) * Angles.ToDegrees;
        if (character.forward == Direction.Left && ahead <= Settings.lookAtAttachableCloseXRange
            && above >= Settings.lookAtAttachableMinBallAngleAtCloseXRange) return 0;
        return Math.Clamp(above, Settings.lookAtAttachableMinNeckAngle, Settings.lookAtAttachableMaxNeckAngle);
    }

    private void ReachUp()
    {
        if (!Settings.reachForOverheadAttachable || character.preventReachingForAttachment) return;
        if (lowerArmRoutine is null or { Done: true })
        {
            character.RaiseArm();
            character.RestartRoutine(ref lowerArmRoutine, Wait.Seconds(character.World.GameRandom.Range(ReachTime)).Then(character.LowerArm));
        }
        if (!Settings.jumpForOverheadAttachable || untilJump > 0 || !character.onGround || character.pushes.GivenThisStep) return;
        if (character.state is PlayerState.Jumping or PlayerState.Hop or PlayerState.Tackling) return;
        PreventJump(seconds: 1);
        character.anchorRigidbody.AddForce(new Vector3(0, Settings.jumpForOverheadAttachableForce, 0), ForceMode.Impulse);
    }
}
