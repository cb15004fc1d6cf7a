namespace FumbleStar;

/// <summary>The ball's shadow on the grass, which shrinks as the ball rises. It is hidden with the ball.</summary>
public sealed class BallShadowController : Component
{
    /// <summary>So far above its shadow the ball has one of the usual size.</summary>
    private const float UsualHeight = 0.88f;

    public Ball ball = null!;
    public float BlobScaleFactor = 0.08f; // the share of its size that it loses with each unit of height
    public float BlobMinScale = 0.1f;     // it never gets smaller; 1 is as large as the picture

    private float BlobStartScale;

    protected override void OnWake() => BlobStartScale = Transform.LocalScale.X;

    protected override void OnLateFrame()
    {
        var place = ball.rb.Transform.Position;
        var height = MathF.Abs(place.Y - MatchField.GroundHeight);
        Transform.Position = place with { Y = MatchField.GroundHeight };
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = new Vector3(MathF.Max(BlobMinScale, BlobStartScale * (1 - (height - UsualHeight) * BlobScaleFactor)));
    }
}
