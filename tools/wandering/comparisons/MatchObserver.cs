namespace Tools;

/// <summary>A number that was counted from outside. Cases that can't be judged for certain make the range wider.</summary>
internal record struct CountedRange(float Least, float Most)
{
    public void Add(float amount, bool isCertain)
    {
        Most += amount;
        if (isCertain) Least += amount;
    }

    /// <param name="tolerance">Greatest difference that still counts as equal.</param>
    public readonly bool Contains(float value, float tolerance = 0) => value >= Least - tolerance && value <= Most + tolerance;

    public override readonly string ToString() => Least == Most ? $"{Least:0}" : $"{Least:0} to {Most:0}";
}

/// <summary>What a team has done in a match, counted from outside.</summary>
internal sealed class ObservedTeam
{
    public CountedRange Touchdowns, FieldGoals, Tackles, Passes, Interceptions, RushYards, PassYards;
}

/// <summary>
/// Counts what happens in a match by watching ball and players in each physics step. Doesn't use the events from which the game makes its
/// statistics.
/// </summary>
internal sealed class MatchObserver : Component
{
    private const float TackleReach = 3;       // greatest distance between a carrier who falls and the tackler
    private const float LegReach = 1;          // greatest distance between a player and a ball that may hit one of the legs
    private const float CoinReach = 2;         // greatest distance at which a coin that vanishes was certainly picked up
    private const float ThrowSpeed = 2.5f;     // a ball that leaves a falling player faster than this may have been thrown just before
    private const float BounceHeight = 0.45f;  // height of the ball's centre below which a bounce may be one on the ground
    private const float LeastImpact = 0.3f;    // change of the ball's horizontal speed that shows a contact
    private const float LongestStep = 0.5f;    // if the match clock jumps farther, the game has simulated play without showing it

    private LevelController match = null!;
    private Ball? ball;
    private PlayerController? holder;          // character that held the ball in the last step
    private PlayerController? thrower;         // character whose throw is in the air; null if the ball wasn't thrown or has landed
    private PlayerState holderState;
    private Vector3 position, velocity;        // position and velocity of the ball in the last step
    private float holderX, throwX, clock;
    private bool isCleanThrow;                 // false once the ball may have touched something

    public ObservedTeam Team1 { get; private set; } = new();
    public ObservedTeam Team2 { get; private set; } = new();

    /// <summary>Coins that the user's team has picked up, as far as <see cref="WatchCoins"/> was called.</summary>
    public CountedRange Coins;

    private (PickupItemController Coin, Vector3 Place)[] coins = []; // coins on the field at the last call of WatchCoins

    /// <summary>Number of physics steps so far.</summary>
    public int Steps { get; private set; }

    /// <summary>True from the first physics step after the end of the match until a rematch begins.</summary>
    public bool IsOver { get; private set; }

    /// <summary>False if a part of the match was simulated, or ended by a developer's shortcut, so that nobody could see it.</summary>
    public bool SawAll { get; set; } = true;

    protected override void OnWake()
    {
        match = LevelController.instance!;
        Subscribe(GameplayController.OnGameStateChanged, OnPhaseChanged);
        Subscribe(GameplayController.OnBallCaught, Observe); // the catcher may be tackled in the same physics step
    }

    private ObservedTeam TeamOf(PlayerController character) => character.InTeam2 ? Team2 : Team1;
    private ObservedTeam OpponentsOf(PlayerController character) => character.InTeam2 ? Team1 : Team2;

    private static float ToYards(float units) => MathF.Abs(units) * 120 / (2 * MatchField.GoalLine);

    protected override void OnPhysicsStep()
    {
        Steps++;
        Observe();
    }

    /// <summary>Counts a score when its celebration begins: a touchdown if a player has the ball, else a field goal.</summary>
    private void OnPhaseChanged(GameState state)
    {
        if (state == GameState.playing) thrower = null; // a kick-off is no pass
        if (state != GameState.celebrating || match.ball is not { } scored) return;
        Observe();
        if (scored.Owner is { } scorer) TeamOf(scorer).Touchdowns.Add(1, isCertain: true);
        else (scored.rb.Position.X > 0 ? Team1 : Team2).FieldGoals.Add(1, isCertain: true);
    }

    private void Observe() => Observe(match.ball.OrNull()?.Owner);

    private void Observe(PlayerController? owner)
    {
        if (match.gameState == GameState.gameEnd)
        {
            if (!IsOver) OnEnded();
            return;
        }
        WatchClock();
        if (match.ball != ball)
        {
            // During play, a special move has replaced the ball. Its carrier may have thrown it since the last physics step.
            if (match.gameState == GameState.playing) MarkTacklePossible();
            (thrower, isCleanThrow) = (holder ?? thrower, false);
            (ball, holder) = (match.ball, null);
        }
        if (ball is null) return;
        if (owner != holder)
        {
            if (holder is not null) OnLost(holder);
            if (owner is not null) OnCaught(owner);
        }
        else if (owner is not null) FollowCarrier(owner);
        else FollowFlight();
        (holder, position, velocity) = (owner, ball.rb.Position, ball.rb.Velocity);
        if (owner is not null) (holderX, holderState) = (owner.X, owner.state);
    }

    /// <summary>Counts the coins that have vanished since the last call. Call this about ten times per second.</summary>
    public void WatchCoins()
    {
        foreach (var (_, place) in coins.Where(static coin => coin.Coin.Destroyed))
            Coins.Add(1, isCertain: match.Player1Characters.Exists(player => MathF.Abs(player.X - place.X) < CoinReach));
        coins = [.. World.FindComponents<PickupItemController>().Select(static coin => (coin, coin.Transform.Position))];
    }

    private void OnEnded()
    {
        IsOver = true;
        SawAll &= CurrentGame.Instance.ElapsedMatchTime <= clock + LongestStep;
        MarkTacklePossible();
        isCleanThrow = false;
        if (holder is null && ball.OrNull()?.Owner is { } catcher) OnCaught(catcher); // perhaps just after the end
    }

    /// <summary>Called when the ball can't be watched any more. Its carrier may have been tackled since the last physics step.</summary>
    private void MarkTacklePossible()
    {
        if (holder is not null) OpponentsOf(holder).Tackles.Add(1, isCertain: false);
    }

    /// <summary>Begins to count anew in a rematch, and notices play that was simulated while the game was minimised.</summary>
    private void WatchClock()
    {
        var now = CurrentGame.Instance.ElapsedMatchTime;
        if (IsOver || now < clock) (Team1, Team2, Coins, IsOver, SawAll) = (new(), new(), default, false, true);
        else if (now > clock + LongestStep) SawAll = false;
        clock = now;
    }

    /// <summary>Adds the way that a running carrier gains. A pass is measured from where the swing of the arm begins.</summary>
    private void FollowCarrier(PlayerController carrier)
    {
        var gained = (carrier.X - holderX) * carrier.forward.Sign();
        if (gained > 0 && carrier.state == PlayerState.Running) TeamOf(carrier).RushYards.Add(ToYards(gained), isCertain: true);
        if (!IsThrowing(carrier.state) || !IsThrowing(holderState)) throwX = ball!.rb.Position.X;

        static bool IsThrowing(PlayerState state) => state is PlayerState.Throwing or PlayerState.QuickThrow;
    }

    /// <summary>
    /// A carrier who falls near a diving opponent was tackled. A ball that leaves a standing player, or flies away fast, was thrown, unless
    /// the player has kicked it, or has dropped it for a drop kick (Init).
    /// </summary>
    private void OnLost(PlayerController loser)
    {
        var hasFallen = !loser.IsAnimated;
        var isFast = MathF.Abs(ball!.rb.Velocity.X) > ThrowSpeed;
        if (hasFallen) OpponentsOf(loser).Tackles.Add(1, isCertain: !isFast && !IsDown(holderState) && IsNearTackler(loser));
        var isThrown = holderState is not (PlayerState.Kicking or PlayerState.Init) && (!hasFallen || isFast);
        (thrower, isCleanThrow) = (isThrown ? loser : null, !hasFallen);
    }

    private static bool IsDown(PlayerState state) => state is PlayerState.Tackling or PlayerState.Ragdoll;

    /// <summary>
    /// True if an opponent dives or has fallen near the carrier. Always false behind the goal lines, where the carrier may have hit the
    /// goal.
    /// </summary>
    private bool IsNearTackler(PlayerController carrier) => MathF.Abs(carrier.X) < MatchField.GoalLine && match.AllCharacters.Any(other =>
        other.IsOpponent(carrier) && IsDown(other.state) && MathF.Abs(other.X - carrier.X) < TackleReach);

    private void FollowFlight()
    {
        var now = ball!.rb.Velocity;
        if (MathF.Abs(now.X - velocity.X) > LeastImpact) isCleanThrow = false;
        if (velocity.Y >= 0 || now.Y < 0 || !IsLow(ball.rb.Position)) return;
        // If the ball has changed its direction or is near a player, it may have hit a leg instead of the ground.
        var isNearPlayer = match.AllCharacters.Any(player => MathF.Abs(player.X - ball.rb.Position.X) < LegReach);
        if (now.X * velocity.X > 0 && !isNearPlayer) thrower = null;
        else isCleanThrow = false;
    }

    private static bool IsLow(Vector3 position) => position.Y < MatchField.GroundHeight + BounceHeight;

    private void OnCaught(PlayerController catcher)
    {
        var way = position.X - throwX;
        throwX = ball!.rb.Position.X;
        if (thrower is not { } passer) return;
        var isCertain = isCleanThrow && catcher != passer && !IsLow(position);
        if (catcher.IsOpponent(passer)) TeamOf(catcher).Interceptions.Add(1, isCertain);
        else
        {
            TeamOf(catcher).Passes.Add(1, isCertain);
            TeamOf(catcher).PassYards.Add(ToYards(way), isCertain);
        }
        thrower = null;
    }
}
