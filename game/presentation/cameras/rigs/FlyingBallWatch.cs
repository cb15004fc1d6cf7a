using CameraState = FumbleStar.CameraDirector.CameraState;

namespace FumbleStar;

/// <summary>Asks the director for the camera that sees most of the field and the sky, as long as a ball flies or is about to.</summary>
public sealed class FlyingBallWatch : Component
{
    public float height; // from which on a loose ball counts as one that flies

    protected override void OnPhysicsStep()
    {
        if (CameraDirector.instance is not { state: CameraState.Normal or CameraState.Overview or CameraState.Punt } director) return; // it has something else to show
        if (LevelController.instance is not { gameState: GameState.kickoff or GameState.playing, ball: { } ball } match) return;
        var flies = ball.Owner is { } carrier ? carrier.chargingLongThrow : ball.inKick || ball.inThrow || ball.rb.Position.Y > height;
        if (flies) director.state = CameraState.Punt;
        else if (match.gameState == GameState.playing) director.state = CameraState.Normal;
    }
}
