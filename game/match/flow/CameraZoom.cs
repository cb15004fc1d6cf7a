namespace FumbleStar;

/// <summary>Zooms the match camera in near the end zones, and turns it to scorers and winners.</summary>
internal sealed class CameraZoom(GameplayController match)
{
    private bool isClose;

    private LevelSettings Settings => match.levelSetting;
    private bool HasRig => Settings.followMethod == LevelSettings.CameraFollowMethod.CameraRig;

    public void Start() => Set(CameraFollow.CameraMode.ZoomIn, CameraDirector.CameraState.Zoom);
    public void Stop() => Set(CameraFollow.CameraMode.Normal, CameraDirector.CameraState.Normal);

    private void Set(CameraFollow.CameraMode mode, CameraDirector.CameraState state)
    {
        if (!HasRig && match.cameraFollow is { } camera) camera.mode = mode;
        else if (HasRig && CameraDirector.instance is { } director) director.state = state;
    }

    /// <summary>Zooms in while a character carries the ball near the opponents' end zone, and out again afterwards.</summary>
    public void FollowBall()
    {
        if (match.ball is not { } ball || match.cameraFollow is { throwing: true }) return;
        var x = ball.rb.Position.X;
        var shouldZoom = Settings.zoomBasedOnBallPosition && ball.Owner is { } carrier && (carrier.isPlayer1
            ? x > Settings.zoomLeftRightBallPositions.Y
            : x < Settings.zoomLeftRightBallPositions.X);
        if (shouldZoom == isClose) return;
        isClose = shouldZoom;
        if (isClose) Start();
        else Stop();
    }

    public void ShowScorer(PlayerController scorer)
    {
        if (HasRig) CameraDirector.instance?.SwitchToTouchdownCamera(scorer.playerBody.Transform);
    }

    public void ShowWinner(PlayerController winner)
    {
        ShowScorer(winner);
        if (HasRig && CameraDirector.instance is { } director) director.state = CameraDirector.CameraState.AngleMix;
    }

    /// <summary>Ends a zoom or a close-up of a scorer, and shows the field as usual.</summary>
    public void ShowField()
    {
        isClose = false;
        if (!HasRig) match.cameraFollow?.StartCamera();
        else if (CameraDirector.instance is { } director) director.state = CameraDirector.CameraState.Overview;
    }

    /// <summary>Moves the camera to the ball at once, without a pan.</summary>
    public void CutToBall()
    {
        match.followPoint?.Jump();
        if (HasRig) CameraDirector.instance?.Cut();
        else match.cameraFollow?.CutToTarget();
    }
}
