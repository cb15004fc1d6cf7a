namespace FumbleStar;

/// <summary>The ball's shadow on the grass, which shrinks as the ball rises. It is hidden with the ball.</summary>
public sealed class BallShadowController : Component
{
    /// <summary>Height of the ball at which the shadow has its initial size.</summary>
    private const float ReferenceHeight = 0.88f;

    public Ball ball = null!;
    public float BlobScaleFactor = 0.08f; // fraction of its size that the shadow loses per unit of height
    public float BlobMinScale = 0.1f;     // smallest scale; 1 is the size of the sprite

    private float BlobStartScale;

    protected override void OnWake() => BlobStartScale = Transform.LocalScale.X;

    protected override void OnLateFrame()
    {
        var place = ball.rb.Transform.Position;
        var height = MathF.Abs(place.Y - MatchField.GroundHeight);
        Transform.Position = place with { Y = MatchField.GroundHeight };
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = new Vector3(MathF.Max(BlobMinScale, BlobStartScale * (1 - (height - ReferenceHeight) * BlobScaleFactor)));
    }
}
