using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.UI;

namespace Tests;

/// <summary>Objects that cross the background by themselves.</summary>
public sealed class BackgroundActorTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    private static BackgroundActor Send(Action<BackgroundActor> setup) => new SceneObject("Sky").AddComponent<BackgroundActor>(sky =>
    {
        (sky.spawnTemplate, sky.startPositions) = (new Template("Plane", _ => { }), [Vector3.Zero]);
        (sky.xRange, sky.yRange) = (new Vector2(-10, 10), new Vector2(-10, 10));
        (sky.PositionChangeX, sky.PositionChangeXSpeed) = (1, 1);
        setup(sky);
    });

    private void RunFrames(int frames, double time = 0.1)
    {
        for (; frames > 0; frames--) world.RunFrame(time);
    }

    [Fact]
    public void Actors_that_leave_the_range_together_are_all_removed()
    {
        var sky = Send(sky => sky.PositionChangeXSpeed = 10);
        RunFrames(1);
        sky.Spawn();
        sky.Spawn();
        RunFrames(5);
        sky.Spawn();
        RunFrames(8);
        Assert.Single(sky.Actors);
        Assert.Equal(1, sky.Transform.ChildCount);
    }

    [Theory]
    [InlineData(2, -1, 2)]
    [InlineData(5, 3, 3)]
    public void The_spawn_timer_respects_both_limits_on_the_number_of_actors(int together, int ever, int expected)
    {
        var sky = Send(sky =>
        {
            (sky.spawnOnTimer, sky.spawnRepeatTimeRange) = (true, new Vector2(0.2f, 0.3f));
            (sky.maxSpawnedInstancesCount, sky.maxTotalSpawnedCount) = (together, ever);
        });
        RunFrames(60);
        Assert.Equal(expected, sky.Actors.Count);
    }

    [Fact]
    public void Each_actor_appears_at_its_own_event_of_the_match()
    {
        BackgroundActor[] skies =
        [
            Send(static sky => sky.spawnOnKickoff = true), Send(static sky => sky.spawnOnTouchdown = true),
            Send(static sky => sky.spawnOnFieldGoal = true), Send(static sky => sky.spawnOnMatchEnd = true),
        ];
        RunFrames(1);
        KickMeter.OnKick.Invoke();
        Assert.Equal("1000", Actors());
        GameplayController.OnPlayerScored.Invoke(default, null!);
        Assert.Equal("1100", Actors());
        GameplayController.OnPlayerFieldGoal.Invoke(default, null!);
        Assert.Equal("1110", Actors());
        CurrentGame.OnCurrentMatchEnded.Invoke(1, new TeamMatchStats());
        Assert.Equal("1111", Actors());

        string Actors() => string.Concat(skies.Select(static sky => sky.Actors.Count));
    }

    [Fact]
    public void An_actor_rests_at_a_pause_position_for_the_set_time()
    {
        var sky = Send(sky => (sky.pausePositions, sky.pauseDurations) = ([new Vector3(2, 0, 0)], [3]));
        RunFrames(1);
        sky.Spawn();
        RunFrames(32, 1 / 16.0);
        Assert.Equal(2, sky.Actors[0].Transform.Position.X);
        RunFrames(44, 1 / 16.0);
        Assert.Equal(2, sky.Actors[0].Transform.Position.X);
        RunFrames(16, 1 / 16.0);
        Assert.True(sky.Actors[0].Transform.Position.X > 2);
    }
}

/// <summary>Vertical movement of flying birds.</summary>
public sealed class BirdFlightTests
{
    [Fact]
    public void Birds_rise_and_sink_equally_far_at_any_frame_rate()
    {
        var (slow, fast) = (Heights(framesPerSecond: 30), Heights(framesPerSecond: 240));
        Assert.InRange(slow.Max() - slow.Min(), 0.3f, 1);
        Assert.Equal(slow.Max() - slow.Min(), fast.Max() - fast.Min(), 0.05f);
    }

    private static List<float> Heights(int framesPerSecond)
    {
        using var world = new World();
        var bird = new SceneObject("Bird");
        bird.AddComponent<FlyingBirdController>(flight =>
        {
            flight.motion = bird.AddComponent<LerpTransform>(motion =>
                (motion.PositionChangeY, motion.PositionChangeYSpeed, motion.PositionChangeYSin) = (0.01f, 3, true));
            (flight.yPosVariation, flight.yPosVariationRate) = (0.003f, 0.002f);
        });
        var heights = new List<float>();
        for (var frame = 0; frame < 2 * framesPerSecond; frame++)
        {
            world.RunFrame(1.0 / framesPerSecond);
            heights.Add(bird.Transform.Position.Y);
        }
        return heights;
    }
}

/// <summary>Birds over a match.</summary>
public sealed class BirdTests : MatchFixture
{
    private BirdsController birds = null!;

    private void BeginWithBirds(GameType type = GameType.Offline)
    {
        BeginPlay(type);
        birds = new SceneObject("Birds").AddComponent<BirdsController>(birds =>
        {
            birds.birdAndWeights = [new(new Template("Gull", Build), 1)];
            (birds.startPositions, birds.enableForGameTypes) = ([new Vector3(0, 5, 0)], [GameType.Offline]);
            (birds.spawnOnTimer, birds.spawnOnTouchdown) = (true, true);
            (birds.spawnTimeRange, birds.maxSpawnedCount) = (new Vector2(0.1f, 0.2f), 1);
        });
    }

    private static void Build(SceneObject thing)
    {
        var bird = thing.AddComponent<FlyingBirdController>();
        bird.picture = thing.AddComponent<SpriteRenderer>();
        bird.spriteEffects = thing.AddComponent<SpriteEffects>();
        bird.flapping = thing.AddComponent<SpriteAnimator>(flapping => flapping.framesPerSecond = 10);
        bird.shape = thing.AddComponent<CircleCollider>(circle => (circle.Radius, circle.IsTrigger) = (0.5f, true));
        bird.motion = thing.AddComponent<LerpTransform>(motion => (motion.PositionChangeX, motion.PositionChangeXSpeed) = (1, 6));
        (bird.xRange, bird.yRange, bird.hitDuration) = (new Vector2(-20, 20), new Vector2(-20, 20), 0.5f);
        (bird.divebomb, bird.divebombRequiresRocketBall) = (true, true);
    }

    [Theory]
    [InlineData(-17)]
    [InlineData(17)]
    public void Birds_appear_outside_the_picture_wherever_the_ball_is(float x)
    {
        BeginPlay(setup: MatchCameras.Build);
        Ball.rb.Position = Ball.rb.Position with { X = x };
        AdvanceTime(3);
        Birds.AddTo("harbour");
        AdvanceTime(0.1);
        var flying = World.FindComponents<FlyingBirdController>();
        Assert.All(flying, static bird => Assert.False(Match.cameraFollow!.cam.IsInView(bird.Transform.Position)));
        Assert.NotEmpty(flying);
    }

    /// <summary>The timer respects the limit on birds in the air, a touchdown doesn't.</summary>
    [Fact]
    public void A_touchdown_adds_a_bird_beyond_the_limit_of_the_timer()
    {
        BeginWithBirds();
        AdvanceTime(1);
        Assert.Single(birds.Birds);
        ScoreTouchdown();
        Assert.Equal(2, birds.Birds.Count);
    }

    [Fact]
    public void A_bird_that_has_crossed_the_field_makes_room_for_the_next()
    {
        BeginWithBirds();
        Assert.True(Until(() => birds.Birds.Count == 1, atMost: 1));
        var first = birds.Birds[0];
        AdvanceTime(1);
        Assert.Same(first, Assert.Single(birds.Birds));
        Assert.True(Until(() => birds.Birds is [var next] && next != first, atMost: 4));
        Assert.True(first == null);
    }

    [Fact]
    public void No_birds_appear_in_game_types_without_birds()
    {
        BeginWithBirds(GameType.Knockout);
        AdvanceTime(1);
        ScoreTouchdown();
        Assert.Empty(birds.Birds);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hit_bird_flutters_and_dives_only_if_the_ball_burns(bool burning)
    {
        BeginWithBirds();
        Assert.True(Until(() => birds.Birds.Count == 1, atMost: 1));
        var bird = birds.Birds[0];
        if (burning) Ball.RocketRelease();
        Ball.rb.Position = bird.Transform.Position;
        Assert.True(Until(() => bird.flapping!.framesPerSecond == 22, atMost: 0.3));
        Assert.Equal(burning, bird.GetComponent<RigidBody>() is not null);
        AdvanceTime(0.7);
        Assert.Equal(10, bird.flapping!.framesPerSecond);
        if (burning) Assert.True(bird.Transform.Position.Y < 4.5f);
    }

    [Fact]
    public void A_bird_that_has_dived_sits_on_the_grass_for_a_moment_and_flies_off()
    {
        BeginPlay();
        Birds.AddTo("harbour");
        AdvanceTime(3);
        var bird = World.FindComponent<FlyingBirdController>()!;
        bird.DiveBomb();
        Assert.True(Until(() => bird.Transform.Position.Y < MatchField.GroundHeight + 0.5f, atMost: 2));
        AdvanceTime(0.8);
        Assert.Equal(MatchField.GroundHeight, bird.Transform.Position.Y, 0.5f);
        Assert.True(Until(() => bird.Transform.Position.Y > 6, atMost: 5));
        Assert.True(Until(() => bird == null, atMost: 3));
    }

    [Theory]
    [InlineData(GameType.League, 0)]
    [InlineData(GameType.Social, 1)] // friendly matches pay nothing anyway
    public void Birds_drop_no_more_coins_than_the_server_pays(GameType type, int beyond)
    {
        BeginPlay(type);
        var configuration = BuiltInTable.Read<GameplayConfiguration>("GameplayConfiguration")[0];
        ItemCollection.Instance.gameplayConfiguration = configuration;
        var most = configuration.MostCoinsFound;
        Birds.AddTo("harbour");
        AdvanceTime(0.1);
        for (var hit = 0; hit <= most; hit++) Hit();
        Assert.Equal(most + beyond, Coins.Count);

        Coins.ForEach(static coin => coin.Object.Destroy()); // an opponent has taken them
        Hit();
        Assert.Single(Coins);
        DataManager.Instance.Gameplay_OnCoinPickup(type: 1, quantity: most - 1); // the user has collected others
        Hit();
        Assert.Equal(1 + beyond, Coins.Count);

        void Hit() => World.FindComponent<FlyingBirdController>()!.BallHit();
    }

    /// <summary>The result is sent at the end of the match. A coin that the user gets later would show "+1", but never be paid.</summary>
    [Fact]
    public void The_user_gets_the_coins_on_the_field_before_the_result_is_sent_and_none_later()
    {
        BeginPlay(GameType.League);
        Birds.AddTo("harbour");
        AdvanceTime(0.1);
        var bird = World.FindComponent<FlyingBirdController>()!;
        var events = new List<string>();
        void OnCoin(int type, int quantity) => events.Add("coin");
        void OnEnd(int winner, TeamMatchStats stats) => events.Add("result");
        DataManager.OnCoinPickup.Add(OnCoin);
        DataManager.OnCurrentMatchEnded.Add(OnEnd);
        bird.BallHit();
        Game.EndWithPresentScore();
        bird.BallHit();
        AdvanceTime(5);
        DataManager.OnCoinPickup.Remove(OnCoin);
        DataManager.OnCurrentMatchEnded.Remove(OnEnd);
        Assert.Equal(["coin", "result"], events);
    }

    private List<PickupItemController> Coins => World.FindComponents<PickupItemController>();

    /// <summary>A kicker who could not get past a coin would block the match for ever.</summary>
    [Fact]
    public void Coins_dropped_by_birds_block_no_player_and_disappear_after_a_while()
    {
        BeginPlay();
        Birds.AddTo("harbour");
        AdvanceTime(0.1);
        World.FindComponent<FlyingBirdController>()!.BallHit();
        var coin = World.FindComponent<PickupItemController>()!;
        coin.EnableAutoCollect = false;
        Assert.True(Until(() => coin.GetComponent<RigidBody>()!.Velocity.Y < -1, atMost: 1));
        AdvanceTime(2);
        Assert.Equal(MatchField.GroundHeight, coin.Transform.Position.Y, 0.4f);

        var runner = Match.Player1Characters[0];
        coin.GetComponent<RigidBody>()!.Kinematic = true;
        coin.Transform.Position = coin.Transform.Position with { X = runner.anchorRigidbody.Position.X + 1.5f };
        var goal = coin.Transform.Position.X + 1;
        runner.Run(runner.forward);
        Assert.True(Until(() => runner.anchorRigidbody.Position.X > goal, atMost: 2));
        AdvanceTime(8);
        Assert.True(coin == null);
    }
}
