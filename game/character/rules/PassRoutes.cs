namespace Orvane.Character;

/// <summary>
/// While a character of a user's team charges a long throw, its farthest teammate runs ahead to receive the pass, and the nearest one
/// blocks. The computer's teams do this by their behaviour trees.
/// </summary>
internal sealed class PassRoutes(OVCharacterController character)
{
    /// <summary>Player index of the character that blocks when a teammate runs behind it with the ball.</summary>
    private const int BlockerIndex = 1;

    private float timer;

    public bool ReceiveRunning { get; private set; }
    public bool Blocking { get; private set; }
    public OVCharacterController? Thrower { get; private set; }

    private OVCharacterSettings Settings => character.settings;

    // --- The thrower ---

    public void SendTeammates()
    {
        if (LevelController.instance is not { } match) return;
        var teammates = match.CharactersOf(character.InTeam2).Where(teammate => teammate != character).ToList();
        var receiver = teammates.MaxBy(DistanceOf);
        var blocker = teammates.Where(teammate => teammate != receiver).MinBy(DistanceOf);
        if (IsReady(receiver)) receiver!.StartReceiveRunning(character);
        if (Settings.useBlocking && IsReady(blocker)) blocker!.StartBlocking(character);
    }

    private float DistanceOf(OVCharacterController teammate) => MathF.Abs(teammate.X - character.X);

    private static bool IsReady(OVCharacterController? teammate) => teammate is { IsAnimated: true, hasBeenTackled: false };

    // --- The receiver ---

    public void StartReceiving(OVCharacterController thrower)
    {
        if (Settings.faceBallWhenReceiveRunning && character.trackedAttachableObjects is [var ball, ..])
            character.ChangeFacingDirection(ball.Transform.Position.X >= character.X ? Direction.Right : Direction.Left);
        ReceiveRunning = true;
        Thrower = thrower;
        timer = 0;
        if (Settings.raiseArmWhenReceiveRunning) character.RaiseArm();
    }

    public void StopReceiving()
    {
        if (!ReceiveRunning) return;
        ReceiveRunning = false;
        Thrower = null;
        character.StopRun();
        character.LowerArm();
    }

    private void UpdateReceiving()
    {
        timer += character.Clock.Delta;
        var givenUp = character.isEngagingCharacter || character.isUserControlling || timer > Settings.maxReceiveRunningTime;
        if (givenUp || Thrower is not { chargingLongThrow: true })
        {
            StopReceiving();
            return;
        }
        if (HasRoomAhead)
        {
            if (!character.isRunning) character.Run(character.forward);
            return;
        }
        character.StopRun();
        character.ChangeFacingDirection(faceForwards: false);
    }

    private bool HasRoomAhead =>
        character.DistanceAhead(LevelController.instance?.GoalOf(character)?.Position.X ?? 0) > Settings.receiveRunningMinDistanceToGoal;

    // --- The blocker ---

    public void StartBlocking()
    {
        Blocking = true;
        timer = 0;
    }

    public void StopBlocking() => Blocking = false;

    public void Update()
    {
        if (ReceiveRunning) UpdateReceiving();
        if (!Settings.useBlocking) return;
        var behind = CarrierBehind;
        if (!Blocking && behind && character.playerIndex == BlockerIndex) StartBlocking();
        if (!Blocking) return;
        timer += character.Clock.Delta;
        if (!behind || timer > Settings.maxReceiveBlockingTime) StopBlocking();
    }

    /// <summary>True if a teammate with the ball is behind this character.</summary>
    private bool CarrierBehind =>
        LevelController.instance?.ball?.Owner is { } owner && owner != character && !character.IsOpponent(owner)
        && character.DistanceAhead(owner.X) < 0;
}
