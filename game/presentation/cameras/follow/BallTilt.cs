namespace FumbleStar;

/// <summary>Tilts the follow camera up while the ball flies high, and slowly back once it falls.</summary>
internal sealed class BallTilt(CameraFollow camera)
{
    /// <summary>Height that the ball must exceed so that <see cref="BallMovedOffScreen"/> tilts the camera.</summary>
    private const float MinOffScreenHeight = 5;

    private bool above, isReturning;
    private float startHeight;                             // ball height at which the tilt began
    private float returnTime, angleBeforeReturn, angle;    // while the tilt shrinks: seconds so far, and tilt at the start; current tilt

    private static Ball? Ball => LevelController.instance?.ball;

    public void BallMovedOffScreen()
    {
        if (!above && Ball is { } ball && ball.rb.Position.Y > MinOffScreenHeight) BeginTilt(ball);
    }

    private void BeginTilt(Ball ball) => (above, isReturning, startHeight) = (true, false, ball.rb.Position.Y);

    public void WatchBall()
    {
        if (Ball is not { } ball) return;
        if (above) above = isReturning || ball.rb.Position.Y >= startHeight;
        else if (camera.ballOffScreenAboveYPos && ball.rb.Position.Y > camera.ballOffScreenStartingYPos) BeginTilt(ball);
    }

    /// <summary>Returns the pitch to add, in degrees: 0, or negative to look up.</summary>
    public float Step(float seconds)
    {
        if (!camera.useBallOffScreenAngleOffset || !above) return angle = 0;
        if (!isReturning && Ball is { rb.Velocity.Y: > 0 } ball)
        {
            var risen = Maths.Progress(ball.rb.Position.Y - startHeight, camera.ballOffScreenRisingReferenceMaxYPos);
            return -(angle = camera.ballOffScreenRisingMaxAngleOffset * risen);
        }
        if (!isReturning) (isReturning, returnTime, angleBeforeReturn) = (true, 0, angle);
        returnTime += seconds;
        var progress = Maths.Progress(returnTime, camera.ballOffScreenFallingReturnTime);
        above = progress < 1;
        return -(angle = angleBeforeReturn * (1 - progress));
    }
}
