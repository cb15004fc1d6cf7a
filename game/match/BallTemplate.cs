namespace FumbleStar;

/// <summary>What the ball is made of: a body that flies, and in it the ball itself.</summary>
public static class BallTemplate
{
    /// <summary>Before everybody who plays, except for who holds it.</summary>
    private const int LooseOrder = 2500;

    public static readonly Template Ball = new("Ball", Build);

    private static void Build(SceneObject root)
    {
        root.Tag = "Ball";
        root.Layer = CollisionLayers.Balls;
        var body = root.AddComponent<RigidBody>(body =>
        {
            body.Mass = 1;
            body.AngularDrag = 0.5f;
            body.Interpolation = Interpolation.Interpolate;
            body.CollisionDetection = CollisionDetection.ContinuousDynamic;
        });
        var shape = root.AddComponent<CapsuleCollider>(capsule =>
        {
            capsule.Direction = CapsuleDirection.X;
            capsule.Radius = 0.2f;
            capsule.Height = 0.62f;
        });

        var inner = new SceneObject("Ball", root.Transform) { Tag = "Ball" };
        var picture = inner.AddComponent<SpriteRenderer>(picture =>
        {
            picture.Sprite = Resources.Sprite("Effects", "ball-spin-1");
            picture.SortingOrder = LooseOrder;
        });
        var attachable = inner.AddComponent<AttachableController>(attachable => attachable.attachableObject = root);
        var ball = inner.AddComponent<Ball>(ball =>
        {
            ball.rb = body;
            ball.ballCollider = shape;
            ball.attachableController = attachable;
            ball.ballRenderer = picture;
        });
        root.AddComponent<BallCollisionsController>(relay => relay.ballController = ball);
    }
}
