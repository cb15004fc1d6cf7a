namespace Tools;

/// <summary>
/// In a match, the user's player must soon do what the user presses: run, jump, flip, dive, or throw the ball in the pressed direction.
/// Judges by what the player does on the field. Presses don't count if the player is busy, if it falls before it can act, or if the user
/// gets control of another one.
/// </summary>
/// <param name="team2">True for the second of two users at one machine.</param>
public sealed class PlayerMoveCheck(World world, bool team2) : GameCheck
{
    // Accepted time from a press to its effect, in seconds of match time. A kicked ball takes the longest to leave the hands.
    private const double LongestDelay = 0.6, LongestStart = 0.3; // LongestStart is for running
    private const double FlipTime = 0.5;     // real seconds after a jump in which another press makes a flip
    private const float VisibleSpeed = 1;    // smallest speed, or change of speed, that a user notices

    /// <summary>
    /// Real seconds after a change in which a press may still be meant for the previous situation, so that the game may ignore it. Such
    /// changes are that the user's team gets or loses the ball, and that the user gets control of another player.
    /// </summary>
    private const double ChangeTime = 0.35;

    /// <summary>
    /// Distance from the middle of the field from which a player may be unable to run on, and a thrown ball may bounce back.
    /// </summary>
    private const float EndOfField = 16;

    /// <summary>The user's player at the end of a frame.</summary>
    /// <param name="IsFree">False if the player falls, dives, throws or aims a kick.</param>
    /// <param name="IsNew">True if the user has just got control of the player, so that only direction keys count.</param>
    private readonly record struct Moment(
        PlayerController Player, PlayerState State, bool IsFree, bool IsNew, bool OnGround, bool HasBall);

    private sealed record Expectation(string Press, PlayerController Player, double Until, Func<bool> IsFulfilled);

    private readonly Dictionary<string, Expectation> expectations = []; // by input action; a new press replaces the previous one
    private readonly Queue<string> faults = [];
    private Moment? before;            // result of Observe in the previous frame
    private PlayerController? carrier; // player of the user's team who has the ball
    private PlayerController? jumper;  // player who jumped when jump was last pressed
    private double carrierChangedAt, throwPressedAt, jumpedAt; // real time
    private double tacklePressedAt;                            // match time
    private (Direction? Direction, double Time, float Speed) run; // held direction, match time when its check began, least speed since
    private bool wasPaused; // value of Clock.Paused in the previous frame
    private (Direction? Direction, double Time) oldKey; // direction held when control last changed, with real time

    private static LevelController Match => LevelController.instance!;
    private Clock Clock => world.Clock;
    private InputPlayer Input => world.Input.Players[team2 ? 1 : 0];

    private Direction? HeldDirection =>
        Input["Left"].Down == Input["Right"].Down ? null : Input["Left"].Down ? Direction.Left : Direction.Right;

    protected override string? Check(double now) => faults.TryDequeue(out var fault) ? fault : null;

    public override void OnFrame()
    {
        var now = wasPaused ? null : Observe(); // The game ignores a press right after a pause, as it may have ended the pause.
        wasPaused = Clock.Paused;
        if (now is { } present && before is { } earlier && earlier.Player == present.Player)
        {
            ExpectThrow(earlier, present);
            if (earlier is { IsFree: true, IsNew: false } && !present.IsNew) ExpectMoves(earlier, present);
            CheckRun(present);
        }
        else (run, oldKey) = (default, (HeldDirection, Clock.RealTime));
        if (Input["Tackle"].Pressed) tacklePressedAt = Clock.Time;
        foreach (var (action, expected) in expectations) Judge(action, expected, now);
        before = now;
    }

    /// <summary>Returns the user's player; null if there is none, or if play is stopped or a kick still uses the buttons.</summary>
    private Moment? Observe()
    {
        if (LevelController.instance is not { gameState: GameState.playing, miniGameMode: false, ball: { } ball } match) return null;
        if (Clock.Paused || match.kickOffController?.kickMeter.kicker is not null) return null;
        if (!match.HasUser(team2) || match.ControlledCharacter(team2).OrNull() is not { } player) return null;
        var owner = ball.Owner?.InTeam2 == team2 ? ball.Owner : null;
        if (owner != carrier) (carrier, carrierChangedAt) = (owner, Clock.RealTime);
        var isThrowing = player.state is PlayerState.Throwing or PlayerState.QuickThrow or PlayerState.ChargingKick or PlayerState.Kicking;
        var isFree = player.running.CanMove && !isThrowing;
        return new(player, player.state, isFree, player.controlSwitchPreventingAction, player.onGround, HasBall: owner == player);
    }

    private void Judge(string action, Expectation expected, Moment? now)
    {
        var player = expected.Player;
        var counts = now?.Player == player && player is { IsAnimated: true, hasBeenTackled: false };
        if (counts && !expected.IsFulfilled())
        {
            if (Clock.Time < expected.Until) return;
            faults.Enqueue($"{expected.Press} has no effect");
        }
        expectations.Remove(action);
    }

    private void Expect(string action, Moment before, Func<bool> isFulfilled) =>
        expectations[action] = new($"{action} {Describe(before)}", before.Player, Clock.Time + LongestDelay, isFulfilled);

    private static string Describe(Moment now) =>
        $"while {now.State} {(now.OnGround ? "on the ground" : "in the air")} {(now.HasBall ? "with" : "without")} the ball";

    /// <summary>After the release of the throw button, the ball must fly in the held direction, or forward after a long throw.</summary>
    private void ExpectThrow(Moment earlier, Moment present)
    {
        if (Input["Throw"].Pressed)
        {
            throwPressedAt = earlier.State == PlayerState.QuickThrow ? double.NegativeInfinity : Clock.RealTime; // one throw at a time
            expectations.Remove("Throw"); // the second press of a kick, which begins when the button is released again
        }
        if (!Input["Throw"].Released || !earlier.HasBall || !present.HasBall) return;
        // A press before the user controls the player with the ball is meant to tackle.
        if (throwPressedAt <= Math.Max(carrierChangedAt, oldKey.Time) || Clock.RealTime - carrierChangedAt < ChangeTime) return;
        var player = present.Player;
        // A long throw goes on during a jump.
        var isLong = earlier.State is PlayerState.ChargingThrow or PlayerState.Throwing || player.chargingLongThrow;
        var direction = isLong ? player.forward : HeldDirection;
        Expect("Throw", earlier, () => Match.ball is not { } ball || ball.Owner != player
            && (ball.Owner is not null || IsAtEnd(player, direction)
                || IsTowards(direction, ball.rb) || IsTowards(HeldDirection, ball.rb)));
    }

    private void ExpectMoves(Moment earlier, Moment present)
    {
        var player = present.Player;
        if (Input["Jump"].Pressed)
        {
            var isInJump = IsInJump(earlier) && IsInJump(present);
            if (earlier.OnGround && present.OnGround)
                Expect("Jump", earlier, () => !player.onGround || player.isEngagingCharacter); // an opponent may hold the player
            else if (isInJump && jumper == player && Clock.RealTime - jumpedAt < FlipTime)
                Expect("Jump", earlier, () => player.state == PlayerState.Flipping);
            (jumper, jumpedAt) = (player, Clock.RealTime);
        }
        if (Input["Tackle"].Pressed && carrier is null && Clock.RealTime - carrierChangedAt > ChangeTime
            && Clock.Time - tacklePressedAt > Match.levelSetting.tackleRepeatDelay)
        {
            var direction = HeldDirection;
            Expect("Tackle", earlier, () => player.hasTackled
                && (IsTowards(direction, player.anchorRigidbody) || IsTowards(DirectionToBall(player), player.anchorRigidbody)));
        }
    }

    private static bool IsInJump(Moment moment) => moment is { State: PlayerState.Jumping, OnGround: false };

    /// <summary>True if the body moves in a direction, or if there is no direction.</summary>
    private static bool IsTowards(Direction? direction, RigidBody body) =>
        direction is null || body.Velocity.X * direction.Value.Sign() > 0;

    private static bool IsAtEnd(PlayerController player, Direction? direction) => player.X * (direction?.Sign() ?? 0) > EndOfField;

    private static Direction DirectionToBall(PlayerController player) =>
        Match.ball?.rb.Position.X > player.X ? Direction.Right : Direction.Left;

    /// <summary>While a direction key is held, the player must run in that direction, or at least accelerate in it.</summary>
    private void CheckRun(Moment now)
    {
        var direction = HeldDirection;
        var speed = now.Player.anchorRigidbody.Velocity.X * (direction?.Sign() ?? 0);
        var isOldKey = direction == oldKey.Direction && Clock.RealTime - oldKey.Time < ChangeTime;
        var canRun = now.IsFree && !isOldKey && !now.Player.isEngagingCharacter && !IsAtEnd(now.Player, direction);
        if (direction is null || direction != run.Direction || !canRun || speed > VisibleSpeed || speed - run.Speed > VisibleSpeed)
            run = (direction, Clock.Time, speed);
        else if (Clock.Time - run.Time > LongestStart)
        {
            faults.Enqueue($"{direction} {Describe(now)} has no effect");
            run = default;
        }
        else run.Speed = MathF.Min(run.Speed, speed);
    }
}
