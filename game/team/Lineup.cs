using Orvane.Audio;

namespace FumbleStar;

/// <summary>Puts players into the user's team of three, and calculates their stats there.</summary>
public static class Lineup
{
    /// <summary>Points that the active team's level adds to each stat of its players.</summary>
    private static int TeamBonus => Math.Max(1, CurrentUser.Instance.ActiveTeam?.TeamLevel ?? 1) - 1;

    /// <summary>Lets the announcer call the player's name.</summary>
    public static void AnnounceName(this Player player)
    {
        const float volume = 0.5f;
        AudioManager.instance?.PlayCommentary(Resources.Sound($"{player.SecondName.ToUpperInvariant()}_2"), volume);
    }

    public static int PlaceOf(this Team team, Player player) => Array.FindIndex(team.players, other => other.Id == player.Id);

    /// <summary>Puts a player in a place of the team. If the player has another place there, the two players change places.</summary>
    public static void Put(this Team team, int place, Player player)
    {
        var left = team.PlaceOf(player);
        if (left >= 0) team.players[left] = team.players[place];
        else
        {
            player = player.Copy();
            player.AddToStats(TeamBonus);
        }
        team.players[place] = player;
        (team.Player1, team.Player2, team.Player3) = (team.players[0].Id, team.players[1].Id, team.players[2].Id);
        team.AverageStats();
    }

    /// <summary>Returns a copy of the team with a player in the given place.</summary>
    public static Team With(this Team team, int place, Player player)
    {
        var other = team.Copy();
        other.Put(place, player);
        return other;
    }

    /// <summary>
    /// Adds points to all stats of a player, or subtracts them if negative. Points never raise a stat above the highest value.
    /// </summary>
    public static void AddToStats(this Player player, int more)
    {
        player.Speed = Raised(player.Speed, more);
        player.Strength = Raised(player.Strength, more);
        player.Agility = Raised(player.Agility, more);
        player.BallControl = Raised(player.BallControl, more);
        player.Stamina = Raised(player.Stamina, more);
    }

    private static int Raised(int stat, int more) =>
        more > 0 ? Math.Max(stat, Math.Min(TrainingLevelSetting.HighestStat, stat + more)) : stat + more;

    /// <summary>
    /// Returns the players who can join the team: those that the user owns, and those who originally came with the team. Their stats
    /// don't include the team's bonus.
    /// </summary>
    public static List<Player> Bench(this Team team, User user, SortMode order)
    {
        var items = ItemCollection.Instance;
        int[] original = items.OfflineTeams.ById(team.Id) is { } stock ? [stock.Player1, stock.Player2, stock.Player3] : [];
        var playing = CurrentUser.Instance.Team;
        var bench = items.Players
            .Where(player => team.PlaceOf(player) < 0 && (user.Unlocked?.Has(player) == true || original.Contains(player.Id)))
            .Select(player =>
            {
                player = player.Copy();
                player.UpdateFromUserPlayer();
                // The server's stats for members of the active team include the team's bonus.
                if (playing is not null && playing.PlaceOf(player) >= 0) player.AddToStats(-TeamBonus);
                return player;
            });
        return
        [
            .. order switch
            {
                SortMode.Rarity => bench.OrderByDescending(static player => player.Rarity),
                SortMode.Alphabetical => bench.OrderBy(static player => player.SecondName, StringComparer.OrdinalIgnoreCase),
                _ => bench.OrderByDescending(static player => player.GetAverageStats()),
            },
        ];
    }
}
