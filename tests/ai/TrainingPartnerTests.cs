using FumbleStar;
using Direction = FumbleStar.Direction;
using Does = FumbleStar.StateBehavior.Action;

namespace Tests;

/// <summary>A training partner at x 2 that follows its playbook and attacks to the right.</summary>
public class TrainingPartnerTests : ActionFixture
{
    private readonly PlayerController player;

    public TrainingPartnerTests() => player = Field.AddPlayer(2);

    private TrainingPartner Follow(Does team, Does enemy, Does loose) => player.Object.AddComponent<TrainingPartner>(partner =>
    {
        partner.teamBehavior.player1StateActions =
            PlayerStateBehavior.Everywhere(new() { action = team }, new() { action = enemy }, new() { action = loose });
        partner.settings = new() { tackleChance = 100, towardsTackleRange = 3, minVelocityForTackle = 0 };
    });

    [Fact]
    public void The_partner_chases_a_loose_ball_and_runs_free_for_a_teammate()
    {
        Follow(Does.ChaseSpace, Does.DefendPosition, Does.ChaseBall);
        Field.AddBall(-4, 0);
        AdvanceTime(0.3);
        Assert.Equal(Direction.Left, RunDirectionOf(player));  // to the loose ball
        GiveBall(Field.AddPlayer(0));
        AdvanceTime(0.7);
        Assert.Equal(Direction.Right, RunDirectionOf(player)); // to where a pass would land
    }

    [Fact]
    public void The_partner_passes_the_ball_back_and_tackles_an_opponent_who_has_it()
    {
        Follow(Does.AttemptPass, Does.ChaseEnemy, Does.DefendPosition);
        var ball = GiveBall(player);
        Assert.True(Until(() => ball.Owner is null, atMost: 2) < 2);
        GiveBall(Field.AddPlayer(4, team2: true));
        Assert.True(Until(() => player.state == PlayerState.Tackling, atMost: 3) < 3);
    }
}
