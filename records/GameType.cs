namespace FumbleStar;

/// <summary>Kind of match, or the competition to which it belongs.</summary>
public enum GameType
{
    League = 1,
    Knockout = 2,
    LocalMultiplayer = 3,
    Tournament = 4,
    MiniGame = 5,
    Social = 6,
    Offline = 7,
    Arcade = 8,
    Championship = 9,
}
