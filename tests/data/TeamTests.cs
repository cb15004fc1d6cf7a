using Engine;
using FumbleStar;

namespace Tests;

public sealed class TeamTests : IDisposable
{
    private readonly World world = new();
    private readonly Team team =
        new() { ShortCode = "moles", Player1 = 1, Player2 = 2, Player3 = 1, Jersey = 5, AltJersey = 6, Emblem = 99 };

    public TeamTests()
    {
        var items = ItemCollection.Instance;
        items.Players = [Player(1, 72), Player(2, 73)];
        items.Jerseys = [new Jersey { Id = 5 }, new Jersey { Id = 6 }];
        team.AssignItems();

        static Player Player(int id, int stat) =>
            new() { Id = id, Speed = stat, Strength = stat, Agility = stat, BallControl = stat, Stamina = stat };
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void AssignItems_looks_up_ids_and_copies_the_players_for_each_team()
    {
        Assert.Equal(6, team.altJersey?.Id);
        Assert.Null(team.emblem);
        Assert.Equal([1, 2, 1], team.players.Select(player => player.Id));

        var copy = team.Copy();
        team.AssignPlayerStats(0, 1, 2, 3, 4, 5, 6);
        Assert.Equal(72, team.players[2].Speed);
        Assert.Equal(72, copy.players[0].Speed);
        Assert.Equal(72, ItemCollection.Instance.Players[0].Speed);

        team.Player2 = 77;
        Assert.Contains("77", Assert.Throws<KeyNotFoundException>(team.AssignItems).Message);
    }

    [Theory]
    [InlineData(10, 20, 30, 40, 50, 30)]
    [InlineData(72, 72, 73, 73, 72, 72)]
    [InlineData(73, 73, 73, 74, 74, 73)]
    public void A_teams_rating_is_the_mean_of_all_stats(int speed, int strength, int agility, int control, int stamina, int rating)
    {
        for (var i = 0; i < 3; i++) team.AssignPlayerStats(i, speed, strength, agility, control, stamina, 0);
        team.CalculateAverageStats();
        Assert.Equal(
            (speed, strength, agility, control, stamina, rating),
            (team.Speed, team.Strength, team.Agility, team.BallControl, team.Stamina, team.Rating));
    }

    [Fact]
    public void Ratings_that_end_in_a_half_round_to_the_even_number()
    {
        // Means of 72.5 and 73.5, from two players.
        Assert.Equal((72, 74), (Rating(72, 73), Rating(73, 74)));

        static int Rating(int one, int other)
        {
            var pair = new Team { players = [new Player(), new Player()] };
            pair.AssignPlayerStats(0, one, one, one, one, one, 0);
            pair.AssignPlayerStats(1, other, other, other, other, other, 0);
            pair.CalculateAverageStats();
            return pair.Rating;
        }
    }

    [Fact]
    public void Training_changes_the_users_own_team_and_not_the_opponents()
    {
        var user = CurrentUser.Instance;
        user.userPlayers = [new UserPlayer { PlayerId = 2, Speed = 99, Energy = 5 }];
        user.user = new User { Unlocked = new Unlocks { Players = [new UserItem { ItemId = 2, Level = 4 }] } };
        var opponent = new Opponent { team = team.Copy() };

        team.CalculateAverageStats();
        opponent.team.CalculateAverageStats();
        Assert.Equal((99, 4, 1), (team.players[1].Speed, team.players[1].TrainingLevel, team.players[0].TrainingLevel));
        Assert.Equal((73, 0), (opponent.team.players[1].Speed, opponent.team.players[1].TrainingLevel));

        opponent.team.AssignItems();
        opponent.team.CalculateAverageStats();
        Assert.Equal(73, opponent.team.players[1].Speed);
    }
}
