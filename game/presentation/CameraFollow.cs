namespace FumbleStar;

/// <summary>The camera that films the match: it follows the ball, or for a while somebody who has earned it.</summary>
public sealed class CameraFollow : Component
{
    public const int Normal = 0, Zoomed = 2;

    /// <summary>How much it takes in from top to bottom, in degrees.</summary>
    private const float NormalView = HomeView.FieldOfView, CloseView = 16.6f;

    /// <summary>The stands end where the camera sees farther than this to either side.</summary>
    private const float FarthestX = 11.5f;

    /// <summary>How far it looks ahead of a ball that is about to be kicked off.</summary>
    private const float KickOffView = 4;

    /// <summary>Shares of the way that it goes in a second.</summary>
    private const float Eagerness = 3;

    public Transform? focusTarget;
    public int mode;
    public bool running, throwing; // what the carrier of the ball does

    public Camera eye = null!; // what it moves; on an object of its own below, so that somebody else can shake it

    /// <summary>Films the ball again, from the middle of the field.</summary>
    public void Reset()
    {
        focusTarget = null;
        mode = Normal;
        running = throwing = false;
        Transform.LocalPosition = Transform.LocalPosition with { X = 0 };
    }

    public void CreateFocusTarget(Transform target) => focusTarget = target;

    protected override void OnLateFrame()
    {
        if (LevelController.instance is not { } match) return;
        var share = MathF.Min(1, Clock.RealDelta * Eagerness);
        var view = mode == Zoomed || focusTarget is not null ? CloseView : NormalView;
        eye.FieldOfView += (view - eye.FieldOfView) * share;
        if ((focusTarget ?? match.ball.OrNull()?.Transform) is not { } target) return;
        var x = target.Position.X;
        if (match.gameState == GameplayController.GameState.kickoff) x -= MathF.Sign(x) * KickOffView;
        x = Math.Clamp(x, -FarthestX, FarthestX);
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place with { X = place.X + (x - place.X) * share };
    }
}
