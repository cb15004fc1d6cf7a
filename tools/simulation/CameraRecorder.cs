namespace Tools;

/// <summary>
/// Measures the camera in a match: the share of time in which the ball and the nearest opponent are in view, and how abruptly the picture
/// moves.
/// </summary>
internal sealed class CameraRecorder(LevelController match)
{
    /// <summary>Horizontal positions at which the picture's movement is measured, as shares of its width.</summary>
    private static readonly float[] Places = [0.25f, 0.75f];

    private readonly Vector3[] lastPositions = new Vector3[Places.Length]; // world positions that the camera showed at Places one frame ago
    private readonly Vector2[] lastSpeeds = new Vector2[Places.Length]; // speeds of the picture at Places, in picture heights a second
    private int frames;
    private bool isBallOfTeam2; // true if team 2 has the ball, or had it last
    private double watched, inPicture;
    private double aimed, landingInPicture; // seconds in which a user aimed at a point on the field, and in which that point was in view
    private double roughest;

    private Camera MatchCamera => match.cameraFollow!.cam;

    /// <summary>Records a frame of play.</summary>
    public void RecordFrame(float seconds)
    {
        if (match.ball is { } ball && MathF.Abs(ball.rb.Position.X) < MatchField.Goal) MeasureView(ball, seconds);
        MeasureAim(seconds);
        MeasureMovement();
    }

    private void MeasureAim(float seconds)
    {
        if (match.ballOwner is not { isUserControlling: true, chargingLongThrow: true } thrower) return;
        var landing = ThrowArcRendererController.LandingOf(thrower);
        if (MathF.Abs(landing.X) > thrower.settings.movementZone.Y) return; // outside the field, which the camera can't show
        aimed += seconds;
        if (MatchCamera.IsInView(landing)) landingInPicture += seconds;
    }

    /// <summary>Called while play is stopped. Restarts the measurement of movement, as the camera may jump to another view.</summary>
    public void Pause() => frames = 0;

    private void MeasureView(Ball ball, float seconds)
    {
        if ((ball.Owner ?? ball.Thrower.OrNull()) is { } last) isBallOfTeam2 = last.InTeam2;
        PlayerController? rival = null;
        foreach (var player in match.CharactersOf(!isBallOfTeam2))
            if (rival is null || Distance(player) < Distance(rival)) rival = player;
        watched += seconds;
        if (rival is null || !MatchCamera.IsInView(ball.rb.Transform.Position)) return;
        if (MatchCamera.IsInView(rival.playerBody.Transform.Position)) inPicture += seconds;

        float Distance(PlayerController player) => MathF.Abs(player.playerBody.Position.X - ball.rb.Position.X);
    }

    private void MeasureMovement()
    {
        var delta = match.World.Clock.RealDelta;
        var (screen, height) = (MatchCamera.PixelRect, MatchCamera.PixelRect.Height);
        if (match.cameraShake is { shaking: true }) frames = -1; // no measurement during a camera shake, whose abrupt movement is intended
        if (delta <= 0) return;
        for (var i = 0; i < Places.Length; i++)
        {
            var place = new Vector2(screen.X + screen.Width * Places[i], screen.Y + height / 2);
            var speed = (MatchCamera.WorldToScreen(lastPositions[i]) - place) / height / delta;
            if (frames > 1) roughest = Math.Max(roughest, Vector2.Distance(speed, lastSpeeds[i]) / delta);
            (lastSpeeds[i], lastPositions[i]) = (speed, MatchCamera.ScreenToWorld(place));
        }
        frames++;
    }

    public void Fill(MatchMetrics metrics)
    {
        metrics.inPicture = watched > 0 ? inPicture / watched : 1;
        metrics.roughest = roughest;
        metrics.landingInPicture = aimed > 0 ? landingInPicture / aimed : 1;
    }
}
