namespace FumbleStar;

/// <summary>Spawns balls, and brings back a ball that no character can reach any more.</summary>
internal sealed class BallSpawning(GameplayController match)
{
    private const string StartObjectName = "BallStartPosition";

    /// <summary>
    /// A loose ball is lost as soon as it is behind the goal and lower than the crossbar. On the crossbar or at the post, it is lost if it
    /// hardly moves. LostDistance: largest distance in front of the goal. LostSpeed: speed below which this applies.
    /// </summary>
    private const float LostDistance = 0.15f, LostSpeed = 0.3f;

    /// <summary>
    /// Distance from the middle of the field at which a lost ball reappears. The defenders line up there, so it is no advantage to send the
    /// ball out of the field.
    /// </summary>
    private const float RespawnX = 10;

    /// <summary>Height above respawnBallWhenBelowY at which a ball reappears after it has fallen through the ground.</summary>
    private const float RespawnHeight = 0.3f;

    private const float RespawnDelay = 0.5f;

    private bool isLost;
    private Routine? respawnRoutine;

    public Ball Spawn(float x, float y)
    {
        Destroy();
        var start = match.World.Find(StartObjectName)?.Transform.Position ?? Vector3.Zero;
        var place = new Vector3(x == 0 ? start.X : x, y == 0 ? start.Y : y, start.Z);
        var thing = BallTemplate.Ball.Spawn(place, parent: match.Transform.Parent);
        thing.Name = "Ball";
        var ball = match.ball = thing.GetComponentInChildren<Ball>()!;
        ball.ballRenderer.Color = FieldSurface.PlayTint;
        ball.HideBall();
        isLost = false;
        match.trackedAttachables.Add(thing);
        if (match.ballMarker is { } marker) marker.target = thing;
        return ball;
    }

    public void Destroy()
    {
        if (match.ball is { } ball)
        {
            var thing = ball.rb.Object;
            match.trackedAttachables.Remove(thing);
            ball.LeaveOwner();
            thing.Destroy();
        }
        match.ball = null;
        if (match.ballMarker is { } marker) marker.target = null;
    }

    /// <summary>Replaces a lost ball after a short delay. Called in every physics step.</summary>
    public void RespawnLostBall()
    {
        if (match.ball is not { } ball || match.fieldGoalLeft is null || match.fieldGoalRight is null) return;
        if (FindRespawnPosition(ball.rb) is not { } place)
        {
            isLost = false;
            return;
        }
        if (isLost) return;
        isLost = true;
        match.RestartRoutine(ref respawnRoutine, Respawn(place));
    }

    /// <summary>
    /// Returns where a lost ball reappears; null if the ball isn't lost, or if it isn't in play. A y of 0 means the default start height.
    /// </summary>
    private Vector2? FindRespawnPosition(RigidBody body)
    {
        if (match.gameState != GameState.playing) return null; // in kicking games, a new ball follows anyway
        var (x, y) = (body.Position.X, body.Position.Y);
        var behindGoal = MathF.Max(match.fieldGoalLeft!.Transform.Position.X - x, x - match.fieldGoalRight!.Transform.Position.X);
        var isInNet = behindGoal > 0 && y < MatchField.GroundHeight + MatchField.BarHeight;
        var liesAtGoal = behindGoal > -LostDistance && body.Velocity.Length() < LostSpeed;
        if (match.ballOwner is null && (isInNet || liesAtGoal)) return new Vector2(MathF.CopySign(RespawnX, x), 0);
        var lowest = match.levelSetting.respawnBallWhenBelowY;
        return y < lowest ? new Vector2(x, lowest + RespawnHeight) : null;
    }

    private IEnumerator<Wait> Respawn(Vector2 place)
    {
        yield return Wait.Seconds(RespawnDelay);
        // Checks again whether the ball is lost. During the delay, it may have been placed on the tee.
        if (match.ball is { } ball && FindRespawnPosition(ball.rb) is not null) Spawn(place.X, place.Y).UnhideBall();
    }
}
