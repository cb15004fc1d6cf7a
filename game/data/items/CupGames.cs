namespace FumbleStar;

/// <summary>Name, stadium and opponent of each game of a cup. Games are counted from 1.</summary>
public static class CupGames
{
    extension(Tournament cup)
    {
        public static string NameOf(int game) => game == Tournament.Games ? "FINAL" : $"GAME {game}";

        public Level? StadiumOf(int game) =>
            ItemCollection.Instance.Levels.ByShortCode(game switch { 1 => cup.Level1, 2 => cup.Level2, 3 => cup.Level3, _ => cup.Level4 });

        public Team? TeamOf(int game)
        {
            var team = game switch { 1 => cup.Team1, 2 => cup.Team2, 3 => cup.Team3, _ => cup.Team4 };
            return ItemCollection.Instance.OfflineTeams.ByShortCode(team);
        }
    }
}
