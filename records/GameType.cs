namespace FumbleStar;

/// <summary>What a match is part of.</summary>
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
