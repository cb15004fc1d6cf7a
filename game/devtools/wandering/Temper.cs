namespace FumbleStar;

/// <summary>How far somebody has come when his life begins.</summary>
internal enum Past { Newcomer, Regular, Rich, Poor, Rising }

/// <summary>Who wanders.</summary>
internal sealed record Temper(Past Past, Device Device, Device Other, float Oddness, float Loyalty, float Haste, float Endurance, float Trouble, float Outages, string Likes, Vector2 Screen)
{
    /// <summary>Ways to other kits, to rematches, to purchases and to training; others like nothing better than all else.</summary>
    private static readonly string[] likes = ["kit change-kit away-toggle play-again", "play knockout play-again", "buy price upgrade play-again", "team play player player1 player2 player3 train upgrade", ""];

    private static readonly Vector2[] screens = [new(1920, 1080), new(1280, 720), new(1024, 768), new(2560, 1080), new(800, 600), new(640, 360)];

    public static Temper Of(Chance chance) => new(
        chance.Pick(Enum.GetValues<Past>()),
        Device: chance.Pick(Enum.GetValues<Device>()),
        Other: chance.Pick(Enum.GetValues<Device>()),      // that he takes now and then
        Oddness: chance.Pick([0.05f, 0.15f, 0.4f]),        // how often he presses just anything
        Loyalty: chance.Pick([0.2f, 0.5f, 0.9f]),          // how often he plays a match to its end
        Haste: chance.Pick([0.05f, 0.2f, 0.5f]),           // how often he presses twice
        Endurance: chance.Pick([60f, 150f, 400f, 1500f]),       // how long his evenings are at most, in seconds
        Trouble: chance.Pick([0, 0.01f, 0.03f]),           // how often something comes between him and the game
        Outages: chance.Pick([0, 0.4f, 0.8f]),             // how many of his evenings end with the power
        Likes: chance.Pick(likes),                         // what he presses rather than other things
        Screen: chance.Pick(screens));

    public override string ToString() => $"{Past} with {Device} and {Other}, odd {Oddness}, loyal {Loyalty}, hasty {Haste}, troubled {Trouble}, {Outages} outages, likes {(Likes == "" ? "anything" : Likes)}, {Screen.X}x{Screen.Y}";

    public static Vector2 AnyScreen(Chance chance) => chance.Pick(screens);
}
