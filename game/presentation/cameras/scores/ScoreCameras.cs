namespace FumbleStar;

/// <summary>
/// Shows the scorer of a touchdown: the follow camera moves up to the scorer, or another camera films a close-up. After a field goal the
/// whole view moves up to the goal.
/// </summary>
public sealed class ScoreCameras : Component
{
    public CameraFollow cameraFollow = null!;
    public TouchdownCamera touchdownCameraController = null!;
    public ScoreCameraEffects fieldGoalMotion = null!;
    public Camera? scoreboardCamera; // films the scoreboard on the blimp for the score panel; null if the match has none

    private Transform? scorerInFocus; // scorer whom the follow camera films from near

    /// <summary>The camera that films the match now.</summary>
    public Camera ActiveCamera => touchdownCameraController.Camera is { Object.ActiveSelf: true } near ? near : cameraFollow.cam;

    public void Show(PlayerController scorer, bool touchdown)
    {
        if (!touchdown)
        {
            fieldGoalMotion.side = scorer.isPlayer1 ? 1 : -1;
            fieldGoalMotion.StartMotion();
            return;
        }
        scorer.GetComponent<SpriteLayerHelper>()?.MoveToFront();
        var body = scorer.anchorRigidbody.Transform;
        var chance = LevelController.instance!.levelSetting.scoreTouchdownCameraChance;
        if (chance > 0 && World.CosmeticRandom.Value <= chance) ShowCloseUp(body);
        else
        {
            cameraFollow.CreateFocusTarget(scorerInFocus = body);
            cameraFollow.StartMotion();
        }
    }

    /// <summary>Moves the focus target along with the scorer, who may slide on after a dive.</summary>
    protected override void OnFrame()
    {
        if (scorerInFocus.OrNull() is { } scorer && cameraFollow.focusTarget.OrNull() is { } mark) mark.Position = scorer.Position;
    }

    private void ShowCloseUp(Transform scorer)
    {
        touchdownCameraController.SetTarget(scorer);
        touchdownCameraController.SetPosition(scorer.Position.X);
        ShowTouchdownCamera(true);
    }

    public void Hide()
    {
        scorerInFocus = null;
        fieldGoalMotion.EndMotion();
        ShowTouchdownCamera(false);
    }

    /// <summary>Shows or hides the touchdown camera. The follow camera is off while the touchdown camera covers its picture.</summary>
    private void ShowTouchdownCamera(bool shown)
    {
        touchdownCameraController.Object.SetActive(shown);
        touchdownCameraController.Camera.Object.SetActive(shown);
        cameraFollow.cam.Enabled = !shown;
    }
}
