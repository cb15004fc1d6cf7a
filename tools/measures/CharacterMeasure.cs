namespace Tools;

/// <summary>A measured value of a player. Meaning names the unit, and the target value if there is one.</summary>
public readonly record struct CharacterMetric(string Name, double Value, string Meaning);

/// <summary>
/// Measures how a player runs, jumps, tackles and throws, each time on a new field. Times are in seconds of the match, lengths in units of
/// the field.
/// </summary>
public sealed class CharacterMeasure(Player player)
{
    private const double LongestWait = 6; // default time limit of Until, in seconds of the match

    /// <summary>A training field with the player on it, simulated in physics steps.</summary>
    private sealed class Trial : IDisposable
    {
        private readonly World world = new();

        public TrainingGround Field { get; }
        public PlayerController Subject { get; }

        public Trial(Player player, float x = 0, bool team2 = false)
        {
            world.Seed(1);
            Field = new TrainingGround();
            Field.Match.StartPlay();
            Subject = Field.AddPlayer(x, team2, player);
            RunFor(0.1);
        }

        public Vector3 Place => Subject.anchorRigidbody.Position;
        public float Speed => MathF.Abs(Subject.anchorRigidbody.Velocity.X);

        public void Dispose() => world.Dispose();

        public void RunFor(double seconds) => RunUntil(() => false, seconds);

        /// <summary>Runs the simulation until the condition holds or the time is up, and returns the seconds that have passed.</summary>
        public double RunUntil(Func<bool> holds, double atMost = LongestWait)
        {
            var passed = 0.0;
            for (; passed < atMost - 1e-6 && !holds(); passed += world.Clock.PhysicsStep) world.RunFrame(world.Clock.PhysicsStep);
            return passed;
        }

        /// <summary>Makes the player run to the right for 0.8 seconds, which is enough to reach top speed.</summary>
        public void RunUp()
        {
            Subject.Run(Direction.Right);
            RunFor(0.8);
        }

        public Ball GiveNewBall()
        {
            var ball = Field.AddBall(Place.X, Place.Y);
            Subject.GiveBall(ball);
            return ball;
        }
    }

    public IEnumerable<CharacterMetric> Take()
    {
        yield return new("size", player.Scale, "size of the body; 1 is average");
        foreach (var metric in Run()) yield return metric;
        foreach (var metric in Jump()) yield return metric;
        yield return new("diveWay", DiveWay(running: true), "length of a dive from a run; target: 2.5 to 3.5");
        yield return new("diveWayFromStand", DiveWay(running: false), "length of a dive from a stand");
        yield return new("diveReach", DiveReach(running: true), "distance of the farthest opponent whom a dive from a run brings down");
        yield return new("diveReachFromStand", DiveReach(running: false),
            "distance of the farthest opponent whom a dive from a stand brings down");
        foreach (var metric in Fall()) yield return metric;
        yield return new("missedDive", MissedDive(), "seconds from a dive that misses until the player can act again");
        yield return new("quickThrow", ThrowReach(player, seconds: 0, fromAir: false), "length of a quick throw; target: about 11");
        yield return new("quickThrowInAir", ThrowReach(player, seconds: 0, fromAir: true),
            "length of a quick throw from the top of a jump; target: about 15");
        yield return new("shortThrow", ThrowReach(player, seconds: 0.3, fromAir: false),
            "length of a long throw that was charged for 0.3 seconds, the weakest");
        yield return new("farThrow", ThrowReach(player, seconds: 2.4, fromAir: false),
            "length of a long throw that was charged for 2.4 seconds, the strongest");
    }

    // --- Running ---

    private IEnumerable<CharacterMetric> Run()
    {
        using var trial = new Trial(player, x: -14);
        trial.RunUp();
        var top = trial.Speed;
        yield return new("topSpeed", top, "top speed in units a second; target: near 7");
        trial.Subject.StopRun();
        var from = trial.Place.X;
        yield return new("stopTime", trial.RunUntil(() => trial.Speed < 0.1f), "seconds from top speed to a stand");
        yield return new("stopWay", trial.Place.X - from, "distance from top speed to a stand");
        trial.RunFor(1);
        trial.Subject.Run(Direction.Right);
        yield return new("startTime", trial.RunUntil(() => trial.Speed > 0.95f * top),
            "seconds from a stand to 95 % of the top speed; target: 0.35");
        trial.RunFor(0.3);
        trial.Subject.Run(Direction.Left);
        yield return new("turnTime", trial.RunUntil(() => trial.Subject.anchorRigidbody.Velocity.X < -0.95f * top),
            "seconds from top speed in one direction to top speed in the other");
    }

    // --- Jumping ---

    private IEnumerable<CharacterMetric> Jump()
    {
        using var trial = new Trial(player, x: -14);
        trial.RunUp();
        var from = trial.Place;
        trial.Subject.Jump();
        var answer = trial.RunUntil(() => trial.Place.Y > from.Y + 0.02f);
        trial.RunUntil(() => !trial.Subject.onGround);
        from.X = trial.Place.X;
        var highest = from.Y;
        var time = trial.RunUntil(() =>
        {
            highest = MathF.Max(highest, trial.Place.Y);
            return trial.Subject.onGround;
        });
        yield return new("jumpAnswer", answer, "seconds from the key press until the player leaves the ground");
        yield return new("jumpHeight", highest - from.Y, "height of a jump");
        yield return new("jumpLength", trial.Place.X - from.X, "length of a jump from a run");
        yield return new("jumpTime", time, "seconds in the air, in a jump from a run");
    }

    // --- Tackling and falling ---

    private double DiveWay(bool running)
    {
        using var trial = new Trial(player, x: -10);
        if (running) trial.RunUp();
        var from = trial.Place.X;
        trial.Subject.Tackle();
        trial.RunUntil(() => trial.Subject.isRagdolling);
        return trial.Place.X - from;
    }

    private double DiveReach(bool running)
    {
        for (var distance = 6f; distance > 0; distance -= 0.1f)
            if (BringsDown(distance, running)) return distance;
        return 0;
    }

    private bool BringsDown(float distance, bool running)
    {
        using var trial = new Trial(player, x: -10);
        if (running) trial.RunUp();
        var other = trial.Field.AddPlayer(trial.Place.X + distance, team2: true);
        other.preventEngagement = true;
        trial.Subject.Tackle();
        trial.RunUntil(() => other.isRagdolling, atMost: 1);
        return other.isRagdolling;
    }

    private IEnumerable<CharacterMetric> Fall()
    {
        using var trial = new Trial(player, team2: true);
        var tackler = trial.Field.AddPlayer(-5, player: player);
        trial.RunFor(0.1);
        tackler.Run(Direction.Right);
        trial.RunUntil(() => tackler.X > -2);
        tackler.Tackle();
        trial.RunUntil(() => trial.Subject.isRagdolling);
        var from = trial.Place.X;
        var lying = trial.RunUntil(() =>
            trial.Subject.ragdollHelper.currentRagdollState == RagdollHelper.CharacterRagdollState.Transitioning);
        yield return new("lyingTime", lying, "seconds for which a tackled player lies on the ground; target: 0.8 to 1.6");
        yield return new("fallWay", MathF.Abs(trial.Place.X - from), "distance that a tackled player is thrown");
        yield return new("recovery", lying + trial.RunUntil(() => trial.Subject.IsAnimated),
            "seconds from a tackle until the tackled player can act again");
    }

    private double MissedDive()
    {
        using var trial = new Trial(player);
        trial.Subject.Tackle();
        return trial.RunUntil(() => trial.Subject is { hasTackled: false, IsAnimated: true });
    }

    // --- Throwing ---

    /// <summary>Returns the distance between the thrower and the point where the ball comes down.</summary>
    /// <param name="thrower">The player who throws.</param>
    /// <param name="seconds">How long the throw is charged; 0 for a quick throw.</param>
    /// <param name="fromAir">True to throw at the top of a jump.</param>
    public static double ThrowReach(Player thrower, double seconds, bool fromAir)
    {
        using var trial = new Trial(thrower, x: -15);
        var ball = trial.GiveNewBall();
        if (fromAir)
        {
            trial.Subject.Jump();
            trial.RunUntil(() => trial.Subject is { onGround: false, anchorRigidbody.Velocity.Y: < 1.4f });
        }
        if (seconds == 0) trial.Subject.QuickThrow();
        else
        {
            trial.Subject.ChargingThrow();
            trial.Subject.StartChargingLongThrow();
            trial.RunFor(seconds);
            trial.Subject.Throw();
        }
        trial.RunUntil(() => ball.Owner is null);
        var from = trial.Place.X;
        trial.RunUntil(() => ball.grounded);
        return ball.rb.Position.X - from;
    }
}
