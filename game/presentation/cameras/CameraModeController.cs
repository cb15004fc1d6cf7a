using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Lets the user choose a camera view, with a button for each. The choice is kept for later matches. The default view comes from the
/// gameplay configuration.
/// </summary>
public sealed class CameraModeController : Component
{
    private const string PreferenceKey = FS2Settings.CAMERA_MODE_INDEX;
    private const float LabelTime = 2;

    /// <summary>Y of the near sideline in the stadium drawings, in units of the drawing, downwards.</summary>
    private const float Sideline = 650;

    /// <summary>A camera view. Angles are in degrees, positions in world units relative to <see cref="DefaultView"/>.</summary>
    public sealed class CameraMode
    {
        public string name = "";
        public string icon = "";                              // picture on the button of this view
        public float yPos, zPos;                              // offset of the camera; above 0: higher, and nearer to the field
        public float xRot;                                    // pitch in degrees, above 0 to look down; ignored with allowRotationChange
        public bool allowFOVChange, allowRotationChange;      // allow the camera to zoom with play, and to turn towards the action
        public float maxRotationAngle;                        // if the angle to the target is larger, the camera looks straight ahead
        public bool clampMovement;                            // true if the camera doesn't move along the field
        public Vector3 clampedPosition;                       // world position, copied to CameraFollow.clampedPosition if clampMovement
        public float defaultFOV = 20, runningFOV = 18, throwingFOV = 25, kickoffFOV = 24; // vertical field of view
        public float ballOffScreenStartingY;                  // ball height at which the camera starts to look up
        public float ballOffScreenMaxY = 15;                  // rise above ballOffScreenStartingY until the camera looks up fully
        public float nonWidescreenZPos, superWidescreenZPos;  // zPos on narrow and on very wide screens
    }

    public int currentModeIndex, defaultModeIndex;
    public bool loadGameplayConfiguration = true;             // true if the catalogue sets the view for users who have chosen none
    public List<CameraMode> cameraModes = [];
    public bool showCameraPositionChangeLabel;                // shows the camera's offset for a moment after a choice

    // --- Wired by the scene ---

    public CameraFollow cameraFollow = null!;
    public Transform? cameraModeButtonContainer;
    public Func<Transform, CameraMode, Toggle>? cameraModeButtonTemplate; // creates the button for a view
    public Label? cameraPositionLabel;

    private readonly List<Toggle> cameraModeButtons = [];
    private float camAspectRatio;
    private Routine? hideLabelRoutine;

    protected override void OnWake()
    {
        if (loadGameplayConfiguration && ItemCollection.Instance.gameplayConfiguration is { } configuration)
            defaultModeIndex = configuration.DefaultCameraMode;
    }

    protected override void OnStart()
    {
        if (cameraModes.Count == 0) return;
        SetupCameraModeButtons();
        SetCameraMode(LocalStore.Preferences.GetInt(PreferenceKey, defaultModeIndex));
    }

    private void SetupCameraModeButtons()
    {
        if (cameraModeButtonContainer is not { } container || cameraModeButtonTemplate is not { } template) return;
        for (var i = 0; i < cameraModes.Count; i++)
        {
            var index = i;
            var button = template(container, cameraModes[i]);
            button.Object.AddComponent<ToggleButton>().OnToggleOn.Add(() => OnModeChosen(index));
            cameraModeButtons.Add(button);
        }
    }

    private void OnModeChosen(int index)
    {
        SetCameraMode(index);
        ShowCameraPositionLabel();
    }

    /// <summary>Switches to a view and saves the choice. An invalid index selects the first view.</summary>
    public void SetCameraMode(int index)
    {
        currentModeIndex = (uint)index < cameraModes.Count ? index : 0;
        Apply();
        for (var i = 0; i < cameraModeButtons.Count; i++) cameraModeButtons[i].SetWithoutNotify(i == currentModeIndex);
        LocalStore.Preferences.SetInt(PreferenceKey, currentModeIndex);
        LocalStore.Preferences.Flush();
    }

    /// <summary>Applies the view again if the window's aspect ratio has changed, because the camera's distance depends on it.</summary>
    protected override void OnFrame()
    {
        if (cameraModes.Count > 0 && cameraFollow.cam.Aspect != camAspectRatio) Apply();
    }

    private void Apply()
    {
        camAspectRatio = cameraFollow.cam.Aspect;
        var mode = cameraModes[currentModeIndex];
        PositionCamera(mode);
        ConfigureFollowCamera(mode);
        cameraFollow.CameraModeChanged();
    }

    private void PositionCamera(CameraMode mode)
    {
        if (CameraEffects.instance is not { } effects) return;
        var z = camAspectRatio < cameraFollow.minWideScreenRatio ? mode.nonWidescreenZPos
            : camAspectRatio > cameraFollow.minSuperWideScreenRatio ? mode.superWidescreenZPos : mode.zPos;
        var (camera, place, turn) = (cameraFollow.Transform, cameraFollow.Transform.Position, cameraFollow.Transform.Rotation);
        effects.positionModifier = new Vector3(0, mode.yPos, z);
        // On wide and on narrow screens, the camera has another distance. The pitch is corrected, so that the near sideline stays at the
        // same height in the picture.
        if (!mode.allowRotationChange)
            effects.rotationModifier.X = mode.xRot + AngleToSideline(mode.yPos, z) - AngleToSideline(mode.yPos, mode.zPos);
        effects.Apply();
        (camera.Position, camera.Rotation) = (place, turn); // restores the camera's pose, as it may be filming a celebration
    }

    /// <summary>Returns the angle in degrees from the horizon down to the near sideline, seen from a view with this offset.</summary>
    private static float AngleToSideline(float yPos, float zPos)
    {
        var toSideline = GroundPicture.PointAt(0, Sideline) - DefaultView.Position - new Vector3(0, yPos, zPos);
        return MathF.Atan(-toSideline.Y / toSideline.Z) * Angles.ToDegrees;
    }

    private void ConfigureFollowCamera(CameraMode mode)
    {
        var camera = cameraFollow;
        (camera.allowFOVChange, camera.allowRotationChange) = (mode.allowFOVChange, mode.allowRotationChange);
        camera.maxRotationAngle = mode.maxRotationAngle;
        (camera.defaultFOV, camera.runningMaxFOV) = (mode.defaultFOV, mode.runningFOV);
        (camera.throwingMaxFOV, camera.kickoffMaxFOV) = (mode.throwingFOV, mode.kickoffFOV);
        camera.ballOffScreenStartingYPos = mode.ballOffScreenStartingY;
        camera.ballOffScreenRisingReferenceMaxYPos = mode.ballOffScreenMaxY;
        camera.clampX = mode.clampMovement;
        if (mode.clampMovement) camera.clampedPosition = mode.clampedPosition;
    }

    private void ShowCameraPositionLabel()
    {
        if (cameraPositionLabel is not { } label) return;
        var place = CameraEffects.instance?.positionModifier ?? default;
        if (showCameraPositionChangeLabel)
            label.Text = FormattableString.Invariant($"Camera Position\nx:{place.X} y:{place.Y} z:{place.Z}");
        label.Object.SetActive(true);
        RestartRoutine(ref hideLabelRoutine, DelayHideCameraPositionLabel(label));
    }

    /// <summary>Hides the label after a while. Counts real time, because the user chooses views while the match is paused.</summary>
    private static IEnumerator<Wait> DelayHideCameraPositionLabel(Label label) =>
        Wait.RealSeconds(LabelTime).Then(() => label.Object.SetActive(false));
}
