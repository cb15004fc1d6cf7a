using FumbleStar;
using Orvane.Extensions;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>What teammates of the carrier do. Their team attacks to the right, and he stands at −10.</summary>
public class SupportTests : ActionFixture
{
    private readonly PlayerController carrier, front, opponent;

    public SupportTests()
    {
        (carrier, front, opponent) = (Field.AddPlayer(-10), Field.AddPlayer(0), Field.AddPlayer(5, team2: true));
        Pass(0.1);
        GiveBall(carrier);
    }

    [Theory]
    [InlineData(0, 3, 0, Direction.Left)]     // away from an opponent ahead
    [InlineData(0, 0.5f, 0, null)]            // who is not in the way
    [InlineData(0, -3, 0, null)]              // or stands behind
    [InlineData(0, -3, 2, Direction.Right)]   // but not from one who comes from there
    [InlineData(11, 3, 0, Direction.Right)]   // near the goal it goes on
    public void The_front_runner_gets_free(float x, float opponentX, float speed, Direction? way)
    {
        front.anchorRigidbody.Transform.SetPositionX(x);
        opponent.anchorRigidbody.Transform.SetPositionX(opponentX);
        opponent.anchorRigidbody.Velocity = new(speed, 0, 0);
        Assert.Equal(TaskResult.Success, Act(front, "BlockOrFindSpace"));
        Assert.Equal(way, WayOf(front));
    }

    [Theory]
    [InlineData("BlockOrFindSpace", 5, Direction.Right)]                               // into the opponent's way
    [InlineData("BlockOrFindSpace", -8, Direction.Left)]
    [InlineData("BlockOrFindSpace allowDefensiveMentality=true", 5, Direction.Left)]   // back, while the ball is at the wrong end
    public void The_others_block_or_fall_back(string action, float opponentX, Direction way)
    {
        var other = Field.AddPlayer(-3);
        opponent.anchorRigidbody.Transform.SetPositionX(opponentX);
        Field.Match.team1AIController!.mentalitySwitchBallPosition = -12;
        Pass(0.02);
        Act(other, action);
        Assert.Equal(way, WayOf(other));
    }

    /// <summary>Nobody who wrestles stands quite still, also where the team's own quarter ends, and with it what the last man does.</summary>
    [Fact]
    public void Who_waits_for_a_carrier_does_not_turn_round_all_the_time()
    {
        const float line = -7.5f;
        var last = Field.AddPlayer(line - 0.5f);
        carrier.AssignPlayer(new Player { Id = 7 });
        Pass(0.1);
        last.behavior!.AssignRole(PlayerPosition.Centre, Play.PlayerType.Default);
        var (turns, steps, inHands) = (0, 0, Field.Match.ball!.rb.Position.X - carrier.X);
        var way = WayOf(last);
        Until(() =>
        {
            carrier.anchorRigidbody.Transform.SetPositionX(line - inHands + 0.04f * MathF.Sin(steps++));
            if (WayOf(last) != way) turns++;
            way = WayOf(last);
            return false;
        }, atMost: 3);
        Assert.InRange(turns, 1, 6);
    }

    [Fact]
    public void Who_blocks_for_the_carrier_knows_it()
    {
        Assert.Equal(TaskResult.Failure, Act(front, "IsPlayerBlocking"));
        front.StartBlocking(carrier);
        Assert.Equal(TaskResult.Success, Act(front, "IsPlayerBlocking"));
    }

    [Fact]
    public void Nobody_helps_an_opponent()
    {
        Assert.Equal(TaskResult.Failure, Act(opponent, "BlockOrFindSpace"));
        Assert.Equal(TaskResult.Failure, Act(carrier, "BlockOrFindSpace"));
    }
}
