using FumbleStar;
using Orvane.Extensions;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>What teammates of the carrier do. Their team attacks to the right, and the carrier stands at x −10.</summary>
public class SupportTests : ActionFixture
{
    private readonly PlayerController carrier, front, opponent;

    public SupportTests()
    {
        (carrier, front, opponent) = (Field.AddPlayer(-10), Field.AddPlayer(0), Field.AddPlayer(5, team2: true));
        AdvanceTime(0.1);
        GiveBall(carrier);
    }

    [Theory]
    [InlineData(0, 3, 0, Direction.Left)]     // runs away from an opponent ahead
    [InlineData(0, 0.5f, 0, null)]            // this opponent is not in the way
    [InlineData(0, -3, 0, null)]              // an opponent stands behind
    [InlineData(0, -3, 2, Direction.Right)]   // runs away from an opponent who comes from behind
    [InlineData(11, 3, 0, Direction.Right)]   // runs on near the goal
    public void The_foremost_teammate_runs_to_free_space(float x, float opponentX, float speed, Direction? way)
    {
        front.anchorRigidbody.Transform.SetPositionX(x);
        opponent.anchorRigidbody.Transform.SetPositionX(opponentX);
        opponent.anchorRigidbody.Velocity = new(speed, 0, 0);
        Assert.Equal(TaskResult.Success, Act(front, "BlockOrFindSpace"));
        Assert.Equal(way, RunDirectionOf(front));
    }

    [Theory]
    [InlineData("BlockOrFindSpace", 5, Direction.Right)]                               // runs into the opponent's way
    [InlineData("BlockOrFindSpace", -8, Direction.Left)]
    [InlineData("BlockOrFindSpace allowDefensiveMentality=true", 5, Direction.Left)]   // falls back while the ball is near its own end
    public void Other_teammates_block_the_opponent_or_fall_back(string action, float opponentX, Direction way)
    {
        var other = Field.AddPlayer(-3);
        opponent.anchorRigidbody.Transform.SetPositionX(opponentX);
        Field.Match.team1AIController!.mentalitySwitchBallPosition = -12;
        AdvanceTime(0.02);
        Act(other, action);
        Assert.Equal(way, RunDirectionOf(other));
    }

    /// <summary>
    /// A grappling carrier always moves a little.
    /// On the border of the team's own quarter, the last man's task could change with every step.
    /// </summary>
    [Fact]
    public void The_last_man_does_not_turn_back_and_forth_while_the_carrier_wobbles_on_a_border()
    {
        const float line = -7.5f;
        var last = Field.AddPlayer(line - 0.5f);
        carrier.AssignPlayer(new Player { Id = 7 });
        AdvanceTime(0.1);
        last.behavior!.AssignRole(PlayerPosition.Centre, Play.PlayerType.Default);
        var (turns, steps, inHands) = (0, 0, Field.Match.ball!.rb.Position.X - carrier.X);
        var way = RunDirectionOf(last);
        Until(() =>
        {
            carrier.anchorRigidbody.Transform.SetPositionX(line - inHands + 0.04f * MathF.Sin(steps++));
            if (RunDirectionOf(last) != way) turns++;
            way = RunDirectionOf(last);
            return false;
        }, atMost: 3);
        Assert.InRange(turns, 1, 6);
    }

    [Fact]
    public void IsPlayerBlocking_succeeds_while_a_player_blocks_for_the_carrier()
    {
        Assert.Equal(TaskResult.Failure, Act(front, "IsPlayerBlocking"));
        front.StartBlocking(carrier);
        Assert.Equal(TaskResult.Success, Act(front, "IsPlayerBlocking"));
    }

    [Fact]
    public void BlockOrFindSpace_fails_for_opponents_and_for_the_carrier()
    {
        Assert.Equal(TaskResult.Failure, Act(opponent, "BlockOrFindSpace"));
        Assert.Equal(TaskResult.Failure, Act(carrier, "BlockOrFindSpace"));
    }
}
