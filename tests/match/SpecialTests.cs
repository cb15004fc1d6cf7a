using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;
using SpecialType = FumbleStar.Special.SpecialType;

namespace Tests;

/// <summary>Effects of specials, and that everything is restored after them.</summary>
public sealed class SpecialTests : MatchFixture
{
    private static SpecialController Specials => SpecialController.instance!;

    /// <summary>Play is on, and both teams have one special, ready at once.</summary>
    private void BeginWith(SpecialType type) => BeginWith(new Special { Type = type, Duration = 4 });

    private void BeginWith(Special special)
    {
        BeginPlay(setup: match => match.levelSetting.specialRechargeTime = 1);
        Specials.Equip([special]);
        AdvanceTime(1);
    }

    [Fact]
    public void Golden_boots_make_a_team_faster_for_a_while()
    {
        BeginWith(new Special { Type = SpecialType.TeamSpeed, Duration = 2, Effect = 0.5f, EffectUpgradeFactor = 0.1f });
        Specials.userSpecials.Specials[0].Level = 2;
        for (var i = 0; i < 2; i++) Specials.StartP1Special(0); // the second call is ignored, because the special is active
        Assert.All(Match.Player1Characters, runner => Assert.Equal(1.7f, runner.speedMultiplier, 1e-4f));
        Assert.All(Match.Player2Characters, runner => Assert.Equal(1, runner.speedMultiplier));
        Assert.True(Until(() => Specials.userSpecials.Active is null));
        Assert.All(Match.Player1Characters, runner => Assert.Equal(1, runner.speedMultiplier, 1e-4f));
        Assert.Null(Specials.userSpecials.GetIfReady(0)); // the special is recharging
        Assert.True(Until(() => Specials.userSpecials.GetIfReady(0) is not null, atMost: 2));
    }

    [Theory]
    [InlineData(SpecialType.BadCall)]
    [InlineData(SpecialType.ManUp)]
    [InlineData(SpecialType.RocketPass)]
    public void Specials_without_an_effect_are_used_up_too(SpecialType type)
    {
        BeginWith(type);
        Specials.StartP1Special(0);
        Specials.StartP2Special(0);
        Assert.NotNull(Specials.userSpecials.Active);
        Assert.NotNull(Specials.opponentSpecials.Active);
    }

    // --- The drop kick ---

    [Fact]
    public void A_drop_kick_needs_a_carrier_in_the_users_team()
    {
        BeginWith(SpecialType.SpotKick);
        GiveBall(Match.Player2Characters[0]);
        Specials.StartP1Special(0);
        Assert.Null(Specials.userSpecials.Active);
        Assert.NotNull(Specials.userSpecials.GetIfReady(0));
    }

    [Theory]
    [InlineData("kicked")]
    [InlineData("tackled")]
    [InlineData("the other team scores")]
    [InlineData("the match ends")]
    [InlineData("the scene is left")]
    public void Time_and_controls_are_restored_however_a_drop_kick_ends(string end)
    {
        BeginWith(SpecialType.SpotKick);
        var (step, speed) = (World.Clock.PhysicsStep, World.Clock.Scale);
        var (match, kicker, meter) = (Match, Match.Player1Characters[1], Match.kickOffController!.kickMeter);
        GiveBall(kicker);
        Specials.StartP1Special(0);
        AdvanceTime(0.6);
        Assert.True(World.Clock.Scale < speed / 2 && World.Clock.PhysicsStep < step / 2 && meter.setAngle && kicker.preventRunning);

        switch (end)
        {
            case "kicked":
                Tap(Key.Space);
                AdvanceTime(0.3);
                Tap(Key.Space);
                Assert.True(Until(() => Ball.inKick, atMost: 4));
                Assert.Same(kicker, Ball.Thrower);
                break;
            case "tackled": kicker.Tackled(match.Player2Characters[0]); break;
            case "the other team scores": match.PlayerFieldGoal(Direction.Left, match.Player2Characters[0]); break;
            case "the match ends": Game.EndCurrentMatch((int)WinningTeam.Player1); break;
            case "the scene is left":
                World.Scenes.Register("Elsewhere", static _ => { });
                World.Scenes.Load("Elsewhere");
                break;
        }
        AdvanceTime(1);
        Assert.Equal((step, false), (World.Clock.PhysicsStep, World.Clock.IsActive(TimeReason.SlowMotion)));
        if (match.Destroyed) return;
        Assert.False(meter.Object.ActiveSelf || meter.useUnscaledTime || meter.spotKickMode || match.preventBallCollection);
        Assert.False(kicker.preparingDropKick);
        Assert.Equal(match.gameState != GameState.playing, kicker.preventRunning);
    }

    [Fact]
    public void A_drop_kick_cancels_a_throw_that_is_being_charged()
    {
        BeginWith(SpecialType.SpotKick);
        var kicker = Match.Player1Characters[1];
        GiveBall(kicker);
        Press(Key.X);
        AdvanceTime(0.5);
        Assert.True(kicker.isChargingThrow);
        Specials.StartP1Special(0);
        AdvanceTime(0.2);
        Release(Key.X);
        AdvanceTime(0.6);
        Assert.Same(kicker, Ball.Owner);
    }

    [Theory]
    [InlineData("a jump")]
    [InlineData("a pushing contest")]
    public void The_kicker_keeps_aiming_a_drop_kick_after(string move)
    {
        BeginWith(SpecialType.SpotKick);
        var (kicker, opponent) = (Match.Player1Characters[1], Match.Player2Characters[0]);
        GiveBall(kicker);
        if (move == "a jump")
        {
            kicker.Jump();
            Assert.True(Until(() => !kicker.onGround && kicker.anchorRigidbody.Velocity.Y < -3));
        }
        else
        {
            opponent.PutAt(kicker.X + 1.2f);
            kicker.StartEngagement(opponent, 0.3f);
            opponent.StartEngagement(kicker, 0.3f);
        }
        Specials.StartP1Special(0);
        AdvanceTime(2);
        Assert.True(kicker.preparingDropKick && kicker.onGround);
        Assert.Equal("PreparingDropKick", kicker.animator.CurrentState.Name);
    }

    // --- The bomb ---

    [Fact]
    public void A_bomb_blows_the_opponents_away_and_leaves_a_ball()
    {
        BeginWith(SpecialType.BallBomb);
        var bomb = Ball;
        GiveBall(Match.Player2Characters[0]);
        Specials.StartP1Special(0);
        Assert.True(Until(() => Match.ball != bomb, atMost: 6));
        Assert.All(Match.Player2Characters, victim => Assert.False(victim.IsAnimated));
        Assert.All(Match.Player1Characters, friend => Assert.True(friend.IsAnimated));
        AdvanceTime(0.5);
        Assert.False(Ball.hidden || Match.preventBallCollection);
        Assert.True(Until(() => Match.Player2Characters.TrueForAll(victim => victim.IsAnimated)));
    }

    [Fact]
    public void A_bomb_has_no_effect_if_its_ball_has_gone()
    {
        BeginWith(SpecialType.BallBomb);
        Specials.StartP1Special(0);
        Match.DestroyBall();
        Assert.True(Until(() => Specials.userSpecials.Active is null));
        Assert.Null(Match.ball);
        Assert.All(Match.Player2Characters, victim => Assert.True(victim.IsAnimated));
    }
}
