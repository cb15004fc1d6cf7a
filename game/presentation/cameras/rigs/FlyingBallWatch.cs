using CameraState = FumbleStar.CameraDirector.CameraState;

namespace FumbleStar;

/// <summary>Switches to the widest camera while the ball flies or is about to be thrown.</summary>
public sealed class FlyingBallWatch : Component
{
    public float height; // a loose ball above this height counts as flying

    protected override void OnPhysicsStep()
    {
        if (CameraDirector.instance is not { state: CameraState.Normal or CameraState.Overview or CameraState.Punt } director) return; // others take precedence
        if (LevelController.instance is not { gameState: GameState.kickoff or GameState.playing, ball: { } ball } match) return;
        var flies = ball.Owner is { } carrier ? carrier.chargingLongThrow : ball.inKick || ball.inThrow || ball.rb.Position.Y > height;
        if (flies) director.state = CameraState.Punt;
        else if (match.gameState == GameState.playing) director.state = CameraState.Normal;
    }
}
