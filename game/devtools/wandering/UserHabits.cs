namespace FumbleStar;

/// <summary>The progress with which a simulated user starts.</summary>
internal enum StartingProgress { Newcomer, Regular, Rich, Poor, Rising }

/// <summary>The random habits of a simulated user.</summary>
internal sealed record UserHabits(StartingProgress StartingProgress, Device Device, Device Other, float Oddness, float Loyalty, float Haste, float Endurance, float Trouble, float Outages, string Likes, Vector2 Screen)
{
    /// <summary>Names of controls that a user prefers: for kits, for rematches, for purchases, for training, or none.</summary>
    private static readonly string[] preferences = ["kit change-kit away-toggle play-again", "play knockout play-again", "buy price upgrade play-again", "team play player player1 player2 player3 train upgrade", ""];

    private static readonly Vector2[] screens = [new(1920, 1080), new(1280, 720), new(1024, 768), new(2560, 1080), new(800, 600), new(640, 360)];

    public static UserHabits Of(SeededRandom chance) => new(
        chance.Pick(Enum.GetValues<StartingProgress>()),
        Device: chance.Pick(Enum.GetValues<Device>()),
        Other: chance.Pick(Enum.GetValues<Device>()),     // used now and then
        Oddness: chance.Pick([0.05f, 0.15f, 0.4f]),       // how often the input is random
        Loyalty: chance.Pick([0.2f, 0.5f, 0.9f]),         // how often a match is played to its end
        Haste: chance.Pick([0.05f, 0.2f, 0.5f]),          // how often a control is pressed twice
        Endurance: chance.Pick([60f, 150f, 400f, 1500f]), // longest session in seconds
        Trouble: chance.Pick([0, 0.01f, 0.03f]),          // how often there is a disturbance
        Outages: chance.Pick([0, 0.4f, 0.8f]),            // share of sessions that end by a power cut
        Likes: chance.Pick(preferences),                  // controls that are pressed more often than others
        Screen: chance.Pick(screens));

    public override string ToString() => $"{StartingProgress} with {Device} and {Other}, odd {Oddness}, loyal {Loyalty}, hasty {Haste}, troubled {Trouble}, {Outages} outages, likes {(Likes == "" ? "anything" : Likes)}, {Screen.X}x{Screen.Y}";

    public static Vector2 AnyScreen(SeededRandom chance) => chance.Pick(screens);
}
