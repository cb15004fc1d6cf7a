using FumbleStar;
using Direction = FumbleStar.Direction;
using Does = FumbleStar.StateBehavior.Action;

namespace Tests;

/// <summary>Somebody who trains at x = 2 and follows a page of the book; he attacks to the right.</summary>
public class TrainingPartnerTests : ActionFixture
{
    private readonly PlayerController player;

    public TrainingPartnerTests() => player = Field.AddPlayer(2);

    private TrainingPartner Follow(Does team, Does enemy, Does loose) => player.Object.AddComponent<TrainingPartner>(partner =>
    {
        partner.book.player1StateActions = PlayerStateBehavior.Everywhere(new() { action = team }, new() { action = enemy }, new() { action = loose });
        partner.settings = new() { tackleChance = 100, towardsTackleRange = 3, minVelocityForTackle = 0 };
    });

    [Fact]
    public void He_plays_along_with_whoever_has_the_ball()
    {
        Follow(Does.ChaseSpace, Does.DefendPosition, Does.ChaseBall);
        Field.AddBall(-4, 0);
        Pass(0.3);
        Assert.Equal(Direction.Left, WayOf(player));  // it lies there
        GiveBall(Field.AddPlayer(0));
        Pass(0.7);
        Assert.Equal(Direction.Right, WayOf(player)); // a pass comes down there
    }

    [Fact]
    public void He_gives_the_ball_back_and_brings_down_who_keeps_it()
    {
        Follow(Does.AttemptPass, Does.ChaseEnemy, Does.DefendPosition);
        var ball = GiveBall(player);
        Assert.True(Until(() => ball.Owner is null, atMost: 2) < 2);
        GiveBall(Field.AddPlayer(4, team2: true));
        Assert.True(Until(() => player.state == PlayerState.Tackling, atMost: 3) < 3);
    }
}
