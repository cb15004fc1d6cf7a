namespace FumbleStar;

/// <summary>How far somebody has come when his life begins.</summary>
internal enum Past { Newcomer, Regular, Rich, Poor }

/// <summary>Who wanders.</summary>
internal sealed record Temper(Past Past, Device Device, Device Other, float Oddness, float Loyalty, float Trouble, Vector2 Screen)
{
    private static readonly Vector2[] screens = [new(1920, 1080), new(1280, 720), new(1024, 768), new(2560, 1080), new(800, 600), new(640, 360)];

    public static Temper Of(Chance chance) => new(
        chance.Pick(Enum.GetValues<Past>()),
        Device: chance.Pick(Enum.GetValues<Device>()),
        Other: chance.Pick(Enum.GetValues<Device>()),      // that he takes now and then
        Oddness: chance.Pick([0.05f, 0.15f, 0.4f]),        // how often he presses just anything
        Loyalty: chance.Pick([0.2f, 0.5f, 0.9f]),          // how often he plays a match to its end
        Trouble: chance.Pick([0, 0.01f, 0.03f]),           // how often something comes between him and the game
        Screen: chance.Pick(screens));

    public override string ToString() => $"{Past} with {Device} and {Other}, odd {Oddness}, loyal {Loyalty}, troubled {Trouble}, {Screen.X}x{Screen.Y}";

    public static Vector2 AnyScreen(Chance chance) => chance.Pick(screens);
}
