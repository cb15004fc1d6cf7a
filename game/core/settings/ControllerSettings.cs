namespace Orvane.Settings;

/// <summary>What was plugged in when the game began. The log tells it to those who get a letter from a player.</summary>
public sealed class ControllerSettings : Singleton<ControllerSettings>
{
    public List<int> Joysticks = []; // numbers of the controllers
    public List<string> JoystickNames = [];
    public List<int> Keyboards = [];
    public List<string> KeyboardNames = [];

    protected override void OnStart()
    {
        var names = World.Input.PadNames;
        for (var pad = 0; pad < names.Count; pad++)
        {
            if (names[pad] is not { } name) continue;
            Joysticks.Add(pad);
            JoystickNames.Add(name);
        }
        // All keyboards of a machine write into one.
        Keyboards.Add(0);
        KeyboardNames.Add("Keyboard");
        EngineLog.Message($"Played with: {string.Join(", ", KeyboardNames.Concat(JoystickNames))}");
    }
}
