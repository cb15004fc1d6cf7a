using System.Globalization;

namespace Tools;

/// <summary>The progress with which a simulated user starts.</summary>
internal enum StartingProgress { Newcomer, Regular, Rich, Poor, NearPromotion }

/// <summary>The random habits of a simulated user.</summary>
/// <param name="OtherDevice">Second device, which is used now and then instead of the first.</param>
/// <param name="RandomInputShare">Share of actions that are random input, instead of a press on a visible control.</param>
/// <param name="FinishedMatchShare">Share of matches that are played to their end.</param>
/// <param name="DoublePressShare">Share of presses that are made twice.</param>
/// <param name="LongestSession">Each session lasts at least a random time. This is the upper limit of that time, in seconds.</param>
/// <param name="DisturbanceShare">Probability, before each action, that a disturbance begins, such as a slow server.</param>
/// <param name="PowerCutShare">Share of sessions that end by a power cut.</param>
/// <param name="PreferredControls">Names of controls that are pressed more often than others, separated by spaces.</param>
/// <param name="HasSlowMachine">True if the game runs at only ten frames per second.</param>
/// <param name="MixedDevicesShare">Share of actions in the menu that use mouse, keyboard and controller in turn.</param>
internal sealed record UserHabits(
    StartingProgress StartingProgress, Device Device, Device OtherDevice, float RandomInputShare, float FinishedMatchShare,
    float DoublePressShare, float LongestSession, float DisturbanceShare, float PowerCutShare, string PreferredControls,
    Vector2 Screen, bool HasSlowMachine, float MixedDevicesShare)
{
    /// <summary>
    /// Names of the controls that a user prefers: for kits, matches, purchases or training. The empty text is for no preference.
    /// </summary>
    private static readonly string[] preferences =
    [
        "kit change-kit away-toggle play-again", "play knockout play-again", "buy price upgrade play-again",
        "team play player player1 player2 player3 train upgrade", "",
    ];

    private static readonly Vector2[] screens =
        [new(1920, 1080), new(1280, 720), new(1024, 768), new(2560, 1080), new(800, 600), new(640, 360)];

    public static UserHabits PickRandom(SeededRandom chance) => new(
        chance.Pick(Enum.GetValues<StartingProgress>()),
        Device: chance.Pick(Enum.GetValues<Device>()),
        OtherDevice: chance.Pick(Enum.GetValues<Device>()),
        RandomInputShare: chance.Pick([0.05f, 0.15f, 0.4f]),
        FinishedMatchShare: chance.Pick([0.2f, 0.5f, 0.9f]),
        DoublePressShare: chance.Pick([0.05f, 0.2f, 0.5f]),
        LongestSession: chance.Pick([60f, 150f, 400f, 1500f]),
        DisturbanceShare: chance.Pick([0, 0.01f, 0.03f]),
        PowerCutShare: chance.Pick([0, 0.4f, 0.8f]),
        PreferredControls: chance.Pick(preferences),
        Screen: PickScreen(chance),
        HasSlowMachine: chance.NextBool(0.25f),
        MixedDevicesShare: chance.Pick([0.02f, 0.1f, 0.5f]));

    public override string ToString()
    {
        var devices = OtherDevice == Device ? $"{Device}" : $"{Device}, sometimes {OtherDevice}";
        var slow = HasSlowMachine ? ", slow machine" : "";
        var preferred = PreferredControls == "" ? "none" : PreferredControls;
        return string.Create(CultureInfo.InvariantCulture,
            $"Starts as {StartingProgress}. Device: {devices}, {Screen.X}x{Screen.Y} pixels{slow}. "
            + $"Random input {RandomInputShare:P0}, double presses {DoublePressShare:P0}, mixed devices {MixedDevicesShare:P0}, "
            + $"disturbances {DisturbanceShare:P0}, "
            + $"matches finished {FinishedMatchShare:P0}, sessions ended by a power cut {PowerCutShare:P0}. "
            + $"Preferred controls: {preferred}.");
    }

    public static Vector2 PickScreen(SeededRandom chance) => chance.Pick(screens);
}
