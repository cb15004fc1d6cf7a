using System.Globalization;

namespace FumbleStar;

/// <summary>
/// Debug panel in a match, for time scale, gravity, camera, visible parts and movement forces. <see cref="Apply"/> makes changes take
/// effect. Forces stay changed until the game is closed, all other settings until the match ends.
/// </summary>
public sealed class DebugPanelController : PopupView
{
    private const float SliderMax = 2;

    private const float CameraStep = 6;  // units that the camera moves if its height or distance slider is moved by 1
    private const float CameraTurn = 12; // degrees that the camera tilts down if the height slider is moved up by 1, to see the field

    /// <summary>Reads and changes one of the forces that move players, such as that of a jump.</summary>
    /// <param name="Field">Name of its text field in the panel.</param>
    private sealed record Force(string Field, Func<float> Read, Action<float> Change);

    private static readonly Force[] forces =
    [
        new("force-run", static () => ActionOf(PlayerState.Running).forwardMovementAcceleration, static value =>
            ActionOf(PlayerState.Running).forwardMovementAcceleration = Match.levelSetting.accelerationForce = value),
        new("force-jump", static () => ActionOf(PlayerState.Jumping).force.Y, static value =>
            ActionOf(PlayerState.Jumping).force.Y = Match.levelSetting.jumpForce = value),
        new("force-tackle", static () => ActionOf(PlayerState.Tackling).force.X, static value =>
            ActionOf(PlayerState.Tackling).force.X = Match.levelSetting.tackleForce = value),
    ];

    private static OVCharacterStateAction ActionOf(PlayerState state) =>
        Array.Find(CharacterTuning.States.states, action => action.state == state)!;

    private static DebugPanelController? openPanel;

    private Slider time = null!, gravity = null!, distance = null!, height = null!;
    private Toggle display = null!, emotes = null!, effects = null!, mud = null!;

    protected override string Drawing => "debug-panel";
    protected override Control InitialFocus => Page.Button("apply");

    private static LevelController Match => LevelController.instance!;

    public static void ShowPanel() => openPanel = MenuPopupManager.OfThisScene.Open<DebugPanelController>();

    /// <summary>Opens the panel, or closes it if it is open.</summary>
    public static void Toggle()
    {
        if (openPanel.OrNull() is { } open) open.Close();
        else ShowPanel();
    }

    protected override void Build()
    {
        var (settings, camera, looks) = (Match.levelSetting, CameraEffects.instance, GameEffectsController.instance);
        time = Slide("time", settings.gameTimescale);
        gravity = Slide("gravity", settings.gravityMultiplier);
        distance = Slide("camera-distance", 1 - (camera?.positionModifier.Z ?? 0) / CameraStep);
        height = Slide("camera-height", 1 + (camera?.positionModifier.Y ?? 0) / CameraStep);
        display = Switch("interface", Match.hudCanvas is { Enabled: true });
        emotes = Switch("emotes", settings.enableEmojiButtons);
        effects = Switch("effects", looks is { effectsEnabled: true });
        mud = Switch("mud", looks is { generateMud: true });
        foreach (var force in forces) Page.Field(force.Field).Text = Format(force.Read());
        var device = CurrentDevice.Instance;
        Page["device"].Text().Text =
            $"Device: processor {device.cpuScore}  graphics {device.gpuScore}  memory {device.memScore}  all {device.overallScore}";
        Page.Button("apply").Clicked.Add(Apply);
        Page.Button("special").Clicked.Add(static () => SpecialController.instance?.GetComponent<SpecialAIController>()?.TestSpecial(0));
        Page.Button("director").Clicked.Add(ToggleDirectorControl);
        Page.Button("restart").Clicked.Add(Restart);
    }

    private Slider Slide(string row, float value)
    {
        var slider = Page[row].Slider("slider");
        slider.Max = SliderMax;
        slider.Changed.Add(chosen => Page[row].Text("value").Text = Format(chosen));
        slider.SetWithoutNotify(value);
        Page[row].Text("value").Text = Format(value);
        return slider;
    }

    private Toggle Switch(string row, bool on)
    {
        var toggle = Page[row].Switch("toggle");
        toggle.SetWithoutNotify(on);
        return toggle;
    }

    private static string Format(float value) => value.ToString("0.0#", CultureInfo.InvariantCulture);

    protected override void OnFrame() =>
        Page.Text("figures").Text = $"seed {DebugKey.Seed}  {1 / MathF.Max(Clock.RealDelta, 0.001f):0} fps";

    public void Apply()
    {
        var settings = Match.levelSetting;
        (settings.gameTimescale, settings.gravityMultiplier, settings.enableEmojiButtons) = (time.Value, gravity.Value, emotes.On);
        if (CameraEffects.instance is { } camera)
        {
            camera.positionModifier = new Vector3(0, height.Value - 1, 1 - distance.Value) * CameraStep;
            camera.rotationModifier = new Vector3((height.Value - 1) * CameraTurn, 0, 0);
        }
        if (GameEffectsController.instance is { } looks) (looks.effectsEnabled, looks.generateMud) = (effects.On, mud.On);
        foreach (var force in forces)
            if (float.TryParse(Page.Field(force.Field).Text, CultureInfo.InvariantCulture, out var wanted)) force.Change(wanted);
        ToggleUIDisplay.instance?.ToggleUI(display.On);
    }

    /// <summary>
    /// Turns the AI director's control of the opponent's team on or off. Also makes the director choose another difficulty and play style
    /// at once.
    /// </summary>
    private static void ToggleDirectorControl()
    {
        if (ControlledBehaviourController.instance is not { } director) return;
        director.ForceDifficultyChange();
        director.ForcePlayStyleChange();
        foreach (var opponent in Match.Player2Characters)
        {
            if (opponent.behavior is not { } behavior) continue;
            if (behavior.usingControlledBehaviour) behavior.StopControlledBehaviour();
            else behavior.StartControlledBehaviour();
        }
    }

    private void Restart()
    {
        Close();
        if (Match.miniGameMode) Match.ReloadGame(); // a reset would not restore the targets of a kicking game
        else Match.ResetGame();
    }
}
