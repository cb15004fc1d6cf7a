using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Settings on the pause panel: volumes, camera, rumble, and how the user runs. The sliders are set to the stored volumes each time the
/// panel opens.
/// </summary>
public sealed class ConcedePanelController : Component
{
    private AudioOutputChannel[] audioOutputChannels = [];

    /// <summary>Shows the position of the camera after a change of the camera view. Null except in development builds.</summary>
    private Label? cameraPositionLabel;

    /// <param name="frame">The pause panel, as drawn in content/art/interface/pause.svg.</param>
    /// <param name="awake">Object that is always active, unlike the panel. Gets the components that apply the stored volumes.</param>
    /// <param name="views">Camera views to choose from; null in kicking games.</param>
    public static void AddTo(Transform frame, SceneObject awake, CameraModeController? views) =>
        frame.Object.AddComponent<ConcedePanelController>(panel => panel.Build(frame, awake, views));

    protected override void OnEnable()
    {
        foreach (var channel in audioOutputChannels) channel.Slider!.SetWithoutNotify(channel.LoadSliderValue());
    }

    protected override void OnDisable() => cameraPositionLabel?.Object.SetActive(false);

    private void Build(Transform frame, SceneObject awake, CameraModeController? views)
    {
        audioOutputChannels = [.. AddSound(frame, awake)];
        AddRumble(frame);
        if (views is not null)
        {
            AddViews(frame, views);
            AddRunning(frame);
        }
        else if (MatchConfig.KickingGame is { } game) AddName(frame, game);
    }

    /// <summary>Shows the emblem and name of a kicking game, where there are no settings for camera and running.</summary>
    private static void AddName(Transform frame, MiniGame game)
    {
        Widgets.Icon(frame, $"Emblems/{game.EmblemName}", 250).Placed(765, 84);
        HeadlineText.Create(frame, game.FullName().ToUpperInvariant(), 44).Pinned(Anchors.Top, 300, 322);
    }

    private static IEnumerable<AudioOutputChannel> AddSound(Transform frame, SceneObject awake)
    {
        Widgets.Heading(frame, "SOUND").Placed(52, 70);
        var top = 124f;
        foreach (var (name, icon, parameter) in new[]
                 {
                     ("ALL", "icon-sound", "MasterVolume"), ("MUSIC", "icon-music", "MusicVolume"),
                     ("EFFECTS", "icon-whistle", "EffectsVolume"), ("VOICES", "icon-microphone", "CommentaryVolume"),
                 })
        {
            Widgets.Icon(frame, icon, 58).Placed(52, top);
            Widgets.Caption(frame, name).Sized(142, 50).Placed(122, top + 4);
            var slider = Widgets.Slider(frame, 1).Sized(348, 64).Placed(264, top - 4);
            yield return awake.AddComponent<AudioOutputChannel>(channel =>
                (channel.Slider, channel.ExposedParameter) = (slider, parameter));
            top += 78;
        }
    }

    /// <summary>Adds a button for each camera view. The view changes at once, behind the panel.</summary>
    private void AddViews(Transform frame, CameraModeController views)
    {
        Widgets.Heading(frame, "CAMERA").Placed(650, 70);
        var group = new SceneObject("Views", frame).AddComponent<BetterToggleGroup>();
        var row = Widgets.Box(frame, "Row").Object.AddComponent<StackLayout>(static row => row.Spacing = 12)
            .Anchored(Anchors.UpperLeft, by: Anchors.UpperLeft).Sized(0, 116).Placed(650, 118);
        views.cameraModeButtonContainer = row.Transform;
        views.cameraModeButtonTemplate = (parent, mode) => Widgets.Choice(parent, group, mode.name, mode.icon).Sized(152, 116);
        if (!BuildSettings.IsDevelopment) return;
        cameraPositionLabel = Widgets.Caption(frame, "", 16).Sized(176, 44).Placed(800, 66);
        cameraPositionLabel.Object.SetActive(false);
        (views.cameraPositionLabel, views.showCameraPositionChangeLabel) = (cameraPositionLabel, true);
    }

    private static void AddRunning(Transform frame)
    {
        Widgets.Heading(frame, "RUN WITH").Placed(650, 250);
        ControlSwitcherController.Create(frame, user: 0);
        ControlSwitcherController.Create(frame, user: 1);
    }

    private static void AddRumble(Transform frame)
    {
        AddSwitch("BUTTON RUMBLE", ToggleSettings.ButtonRumble, 52, static on => HapticsManager.instance?.ToggleControlHaptics(on));
        AddSwitch("TACKLE RUMBLE", ToggleSettings.TackleRumble, 650, static on => HapticsManager.instance?.ToggleActionHaptics(on));

        void AddSwitch(string name, string key, float left, Action<bool> onSwitched)
        {
            Widgets.Icon(frame, "icon-rumble", 58).Placed(left, 455);
            Widgets.Caption(frame, name, 20).Sized(240, 60).Placed(left + 70, 454);
            Widgets.Switch(frame, ToggleSettings.IsOn(key)).Placed(left + 360, 452).Changed.Add(on =>
            {
                ToggleSettings.Turn(key, on);
                onSwitched(on);
            });
        }
    }
}
