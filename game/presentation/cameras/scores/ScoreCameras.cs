namespace FumbleStar;

/// <summary>
/// Shows whoever has scored a touchdown: the follow camera goes up to him, or another one films him from near. After a field goal the whole view moves
/// up to the goal.
/// </summary>
public sealed class ScoreCameras : Component
{
    public CameraFollow cameraFollow = null!;
    public TouchdownCamera touchdownCameraController = null!;
    public ScoreCameraEffects fieldGoalMotion = null!;
    public Camera? scoreboardCamera; // of stadiums that have one: looks at the score in the sky while the panel tells of it

    private Transform? approached; // the scorer to whom the follow camera goes up

    /// <summary>What films the match now.</summary>
    public Camera Eye => touchdownCameraController.Camera is { Object.ActiveSelf: true } near ? near : cameraFollow.cam;

    public void Show(PlayerController scorer, bool touchdown)
    {
        if (!touchdown)
        {
            fieldGoalMotion.side = scorer.isPlayer1 ? 1 : -1;
            fieldGoalMotion.StartMotion();
            return;
        }
        scorer.GetComponent<SpriteLayerHelper>()?.StepForward();
        var body = scorer.anchorRigidbody.Transform;
        var chance = LevelController.instance!.levelSetting.scoreTouchdownCameraChance;
        if (chance > 0 && World.ShowChance.Value <= chance) Film(body);
        else
        {
            cameraFollow.CreateFocusTarget(approached = body);
            cameraFollow.StartMotion();
        }
    }

    /// <summary>Who dives over the line slides on.</summary>
    protected override void OnFrame()
    {
        if (approached.OrNull() is { } scorer && cameraFollow.focusTarget.OrNull() is { } mark) mark.Position = scorer.Position;
    }

    private void Film(Transform scorer)
    {
        touchdownCameraController.SetTarget(scorer);
        touchdownCameraController.SetPosition(scorer.Position.X);
        ShowTouchdownCamera(true);
    }

    public void Hide()
    {
        approached = null;
        fieldGoalMotion.EndMotion();
        ShowTouchdownCamera(false);
    }

    /// <summary>Nobody needs to draw what it covers.</summary>
    private void ShowTouchdownCamera(bool shown)
    {
        touchdownCameraController.Object.SetActive(shown);
        touchdownCameraController.Camera.Object.SetActive(shown);
        cameraFollow.cam.Enabled = !shown;
    }
}
