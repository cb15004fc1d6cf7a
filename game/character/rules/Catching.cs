namespace Orvane.Character;

/// <summary>Moves the hands towards a ball that comes near.</summary>
internal sealed class Catching(OVCharacterController character)
{
    /// <summary>Seconds in which the hands turn to the ball.</summary>
    private const float ReachTime = 0.3f;

    /// <summary>Objects at this distance along the field or farther away are ignored.</summary>
    private const float MaxDistance = 100;

    private CatchingArms shownArms;
    private float timer;
    private Vector2 handDirection = Vector2.UnitX;

    public CatchingArms Arms { get; set; }

    /// <summary>Object that the hands reach for; null for none.</summary>
    public SceneObject? Target { get; private set; }

    /// <summary>Nearest free object along the field, such as a loose ball; null for none.</summary>
    public SceneObject? Closest { get; private set; }

    public void Update()
    {
        FindClosest();
        var isPaused = character.preventCatchingTimer > 0;
        if (isPaused) character.preventCatchingTimer -= character.Clock.Delta;
        Target = !isPaused && CanReach ? FirstInReach() : null;
        if (Target is { } target) TurnHandsTo(target);
        else timer = 0;
        character.animator.SetBool("IsCatching", Target is not null);
        if (shownArms == Arms) return;
        shownArms = Arms;
        character.animator.SetInt("CatchingArms", (int)Arms);
    }

    private bool CanReach =>
        character is { trackingAttachables: true, preventCatching: false, IsAnimated: true } && !character.IsHoldingThrowable()
        && LevelController.instance is { gameState: GameState.playing, preventBallCollection: false };

    // The searches below use loops, as LINQ would allocate memory in every frame.

    private void FindClosest()
    {
        Closest = null;
        var shortest = MaxDistance;
        foreach (var thing in character.trackedAttachableObjects)
        {
            if (!IsFree(thing)) continue;
            var distance = MathF.Abs(thing.Transform.Position.X - character.X);
            if (distance < shortest) (Closest, shortest) = (thing, distance);
        }
    }

    private SceneObject? FirstInReach()
    {
        foreach (var thing in character.trackedAttachableObjects)
            if (IsFree(thing) && IsInReach(thing)) return thing;
        return null;
    }

    private static bool IsFree(SceneObject thing) =>
        !thing.Destroyed && thing.GetComponentInChildren<AttachableController>() is { owner: null };

    /// <summary>Returns true if the object is near enough. The range differs in front of the character and behind it.</summary>
    private bool IsInReach(SceneObject thing)
    {
        var offset = thing.Transform.Position - character.anchorRigidbody.Position;
        var ahead = offset.X * character.facingDirection.Sign();
        var action = character.stateAction;
        return ahead != 0 && offset.Length() <= (ahead > 0 ? action.trackingRangeFront : action.trackingRangeBehind);
    }

    private void TurnHandsTo(SceneObject thing)
    {
        timer += character.Clock.Delta;
        var offset = thing.Transform.Position - character.bones.neck.Position;
        if (offset == Vector3.Zero) return;
        var targetDirection = Vector2.Normalize(new Vector2(offset.X * character.facingDirection.Sign(), offset.Y));
        handDirection = Vector2.Lerp(handDirection, targetDirection, Math.Clamp(timer / ReachTime, 0, 1));
        character.animator.SetFloat(StateMachine.ArmX, handDirection.X);
        character.animator.SetFloat(StateMachine.ArmY, handDirection.Y);
    }
}
