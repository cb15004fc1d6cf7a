using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Lets players choose how they see the field, with a button for each view. The choice is kept for later matches; who has never
/// chosen gets what the game's configuration says.
/// </summary>
public sealed class CameraModeController : Component
{
    private const string PreferenceKey = FS2Settings.CAMERA_MODE_INDEX;
    private const float LabelTime = 2;

    /// <summary>The height at which stadiums are drawn with the nearer sideline.</summary>
    private const float Sideline = 650;

    /// <summary>One view of the field. Angles in degrees, places in units from the usual one.</summary>
    public sealed class CameraMode
    {
        public string name = "";
        public string icon = "";                              // a picture for its button
        public float yPos, zPos;                              // higher, and nearer if above 0
        public float xRot;                                    // how far it looks down, unless it may turn
        public bool allowFOVChange, allowRotationChange;      // takes in more or less as play asks for it; turns after the action
        public float maxRotationAngle;                        // no farther than this
        public bool clampMovement;                            // does not go along the field
        public Vector3 clampedPosition;                       // and stands here instead
        public float defaultFOV = 20, runningFOV = 18, throwingFOV = 25, kickoffFOV = 24; // how much it takes in from top to bottom
        public float ballOffScreenStartingY;                  // height of the ball from which on it looks up
        public float ballOffScreenMaxY = 15;                  // so far above it looks up fully
        public float nonWidescreenZPos, superWidescreenZPos;  // zPos on narrow and on very wide screens
    }

    public int currentModeIndex, defaultModeIndex;
    public bool loadGameplayConfiguration = true;             // the catalogue may say what new players get
    public List<CameraMode> cameraModes = [];
    public bool showCameraPositionChangeLabel;                // tells where the camera is after a choice

    // --- Wired by the scene ---

    public CameraFollow cameraFollow = null!;
    public Transform? cameraModeButtonContainer;
    public Func<Transform, CameraMode, Toggle>? cameraModeButtonTemplate; // makes the button of a view
    public Label? cameraPositionLabel;

    private readonly List<Toggle> cameraModeButtons = [];
    private float camAspectRatio;
    private Routine? hideLabelRoutine;

    protected override void OnWake()
    {
        if (loadGameplayConfiguration && ItemCollection.Instance.gameplayConfiguration is { } configuration) defaultModeIndex = configuration.DefaultCameraMode;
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
            button.Object.AddComponent<ToggleButton>().OnToggleOn.Add(() => Choose(index));
            cameraModeButtons.Add(button);
        }
    }

    private void Choose(int index)
    {
        SetCameraMode(index);
        ShowCameraPositionLabel();
    }

    /// <summary>Shows the field in this way from now on; a view that there isn't is the first.</summary>
    public void SetCameraMode(int index)
    {
        currentModeIndex = (uint)index < cameraModes.Count ? index : 0;
        Apply();
        for (var i = 0; i < cameraModeButtons.Count; i++) cameraModeButtons[i].SetQuietly(i == currentModeIndex);
        LocalStore.Preferences.SetInt(PreferenceKey, currentModeIndex);
        LocalStore.Preferences.Flush();
    }

    /// <summary>Who pulls the window into another shape, or fills the screen with it, sees as much of the field as before.</summary>
    protected override void OnFrame()
    {
        if (cameraModes.Count > 0 && cameraFollow.cam.Aspect != camAspectRatio) Apply();
    }

    private void Apply()
    {
        camAspectRatio = cameraFollow.cam.Aspect;
        var mode = cameraModes[currentModeIndex];
        Place(mode);
        Tune(mode);
        cameraFollow.CameraModeChanged();
    }

    private void Place(CameraMode mode)
    {
        if (CameraEffects.instance is not { } effects) return;
        var z = camAspectRatio < cameraFollow.minWideScreenRatio ? mode.nonWidescreenZPos
            : camAspectRatio > cameraFollow.minSuperWideScreenRatio ? mode.superWidescreenZPos : mode.zPos;
        var (camera, place, turn) = (cameraFollow.Transform, cameraFollow.Transform.Position, cameraFollow.Transform.Rotation);
        effects.positionModifier = new Vector3(0, mode.yPos, z);
        // Who steps back must look up a little, or the lower part of the picture would be empty.
        if (!mode.allowRotationChange) effects.rotationModifier.X = mode.xRot + DownToLine(mode.yPos, z) - DownToLine(mode.yPos, mode.zPos);
        effects.Apply();
        (camera.Position, camera.Rotation) = (place, turn); // whoever is celebrated stays in the picture until play goes on
    }

    /// <summary>The angle under which the nearer sideline is seen from there.</summary>
    private static float DownToLine(float yPos, float zPos)
    {
        var way = GroundPicture.PointAt(0, Sideline) - HomeView.Position - new Vector3(0, yPos, zPos);
        return MathF.Atan(-way.Y / way.Z) * Angles.ToDegrees;
    }

    private void Tune(CameraMode mode)
    {
        var camera = cameraFollow;
        (camera.allowFOVChange, camera.allowRotationChange, camera.maxRotationAngle) = (mode.allowFOVChange, mode.allowRotationChange, mode.maxRotationAngle);
        (camera.defaultFOV, camera.runningMaxFOV) = (mode.defaultFOV, mode.runningFOV);
        (camera.throwingMaxFOV, camera.kickoffMaxFOV) = (mode.throwingFOV, mode.kickoffFOV);
        (camera.ballOffScreenStartingYPos, camera.ballOffScreenRisingReferenceMaxYPos) = (mode.ballOffScreenStartingY, mode.ballOffScreenMaxY);
        camera.clampX = mode.clampMovement;
        if (mode.clampMovement) camera.clampedPosition = mode.clampedPosition;
    }

    private void ShowCameraPositionLabel()
    {
        if (cameraPositionLabel is not { } label) return;
        var place = CameraEffects.instance?.positionModifier ?? default;
        if (showCameraPositionChangeLabel) label.Text = FormattableString.Invariant($"Camera Position\nx:{place.X} y:{place.Y} z:{place.Z}");
        label.Object.SetActive(true);
        RestartRoutine(ref hideLabelRoutine, DelayHideCameraPositionLabel(label));
    }

    /// <summary>Choices are made while time stands still.</summary>
    private static IEnumerator<Wait> DelayHideCameraPositionLabel(Label label) => Wait.RealSeconds(LabelTime).Then(() => label.Object.SetActive(false));
}
