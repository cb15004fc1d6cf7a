namespace FumbleStar;

/// <summary>Adds the effects around a ball: trails, a shadow, and rings that show where it is.</summary>
public static class BallVisuals
{
    private const float SmallestRing = 0.9f, ShadowSize = 0.5f;

    private static readonly Template ring = new("Ring", static thing =>
    {
        thing.AddComponent<SpriteRenderer>(static picture =>
        {
            (picture.Sprite, picture.Size) = (Resources.Sprite("Effects", "sonar-ring"), new Vector2(SmallestRing));
            picture.SortingOrder = Ball.LooseOrder - 4;
        });
        thing.AddComponent<SonarPingController>();
    });

    public static void Add(Ball ball)
    {
        var effects = ball.ballEffects;
        effects.defaultTrail = Add("BallSmoke");
        effects.rocketTrail = Add("BallRocket");
        effects.Object.AddComponent<BallParticleController>(particles =>
        {
            particles.ball = ball;
            particles.trailParticle = Add("BallSpeed", playing: true);
            particles.groundParticle = Add("BallDust");
        });
        ball.sonarController = effects.Object.AddComponent<SonarController>(sonar => (sonar.ball, sonar.sonarPingTemplate) = (ball, ring));
        var shadow = new SceneObject("Shadow", effects.Transform);
        shadow.Transform.LocalScale = new Vector3(ShadowSize);
        shadow.AddComponent<BallShadowController>(shadow => shadow.ball = ball);
        shadow.AddSprite(Resources.Sprite("Effects", "BlobShadow"), SpriteLayerHelper.Shadows);

        ParticleSystem Add(string name, bool playing = false) =>
            ParticleEffect.Load(name).AddTo(new SceneObject(name, effects.Transform), Ball.LooseOrder, system =>
            {
                system.PlayOnEnable = playing;
                FieldSurface.Tint(system);
            });
    }
}
