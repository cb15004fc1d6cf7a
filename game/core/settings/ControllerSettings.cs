namespace Orvane.Settings;

/// <summary>Input devices that were connected at startup. They are logged, which helps with users' bug reports.</summary>
public sealed class ControllerSettings : Singleton<ControllerSettings>
{
    public List<int> Joysticks = []; // numbers of the connected controllers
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
        // All connected keyboards count as one.
        Keyboards.Add(0);
        KeyboardNames.Add("Keyboard");
        EngineLog.Message($"Played with: {string.Join(", ", KeyboardNames.Concat(JoystickNames))}");
    }
}
