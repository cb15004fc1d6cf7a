namespace FumbleStar;

/// <summary>The games of a cup, counted from 1: what each is called, where it is played, and against whom.</summary>
public static class CupGames
{
    extension(Tournament cup)
    {
        public static string NameOf(int game) => game == Tournament.Games ? "FINAL" : $"GAME {game}";

        public Level? StadiumOf(int game) =>
            ItemCollection.Instance.Levels.ByShortCode(game switch { 1 => cup.Level1, 2 => cup.Level2, 3 => cup.Level3, _ => cup.Level4 });

        public Team? TeamOf(int game) =>
            ItemCollection.Instance.OfflineTeams.ByShortCode(game switch { 1 => cup.Team1, 2 => cup.Team2, 3 => cup.Team3, _ => cup.Team4 });
    }
}
