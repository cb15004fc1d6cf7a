using Orvane.Physics;

namespace Tools;

/// <summary>
/// Counts the ball's flights without a collision. Also counts how many of their landing points the computer players have predicted
/// correctly.
/// </summary>
internal sealed class LandingPredictionRecorder(LevelController match, MatchMetrics metrics)
{
    /// <summary>
    /// Predictions are checked when the ball falls to FreeHeight, where no player can touch it yet. Tolerance is the largest accepted
    /// error.
    /// </summary>
    private const float FreeHeight = 1, Tolerance = 0.3f;
    private const int StepsAhead = 100; // largest number of steps in a prediction

    /// <summary>
    /// If the velocity changes more than this within a frame, the ball has hit something. The change by gravity doesn't count.
    /// </summary>
    private const float CollisionSpeedChange = 0.5f;

    private Vector3? expected; // predicted landing point; null if there is none, as after a collision
    private Vector3 lastVelocity;

    /// <summary>Records a frame of play.</summary>
    public void RecordFrame(float seconds)
    {
        if (match.ball is not { Owner: null } ball)
        {
            expected = null;
            return;
        }
        var (place, velocity) = (ball.rb.Position, ball.rb.Velocity);
        if (Vector3.Distance(velocity, lastVelocity + ball.gravity * seconds) > CollisionSpeedChange) expected = null;
        else if (place.Y <= FreeHeight) Compare(place, velocity);
        else expected ??= Predict(place, velocity);
        lastVelocity = velocity;
    }

    private Vector3? Predict(Vector3 place, Vector3 velocity)
    {
        var start = new Vector2(place.X, place.Y);
        var landing = LandingPositionCalculator.CalculateLandingPosition(start, velocity, FreeHeight, StepsAhead);
        return landing is { Y: <= FreeHeight } ? landing : null;
    }

    private void Compare(Vector3 place, Vector3 velocity)
    {
        if (expected is not { } landing) return;
        expected = null;
        metrics.flights++;
        // The ball is already a little below the predicted point. Calculates where it was at the height of this point.
        var x = place.X + velocity.X * (landing.Y - place.Y) / velocity.Y;
        if (MathF.Abs(landing.X - x) <= Tolerance) metrics.foreseen++;
    }
}
