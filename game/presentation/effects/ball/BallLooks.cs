namespace FumbleStar;

/// <summary>All that is seen around a ball: what it leaves behind in flight, its shadow, and the rings that show where it is.</summary>
public static class BallLooks
{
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
        ball.sonarController = effects.Object.AddComponent<SonarController>(sonar => (sonar.ball, sonar.rings) = (ball, Add("Sonar")));
        var shadow = new SceneObject("Shadow", effects.Transform);
        shadow.AddComponent<GroundShadow>(shadow => (shadow.Size, shadow.Shrinking) = (0.5f, 0.08f));
        shadow.AddComponent<SpriteRenderer>(picture =>
            (picture.Sprite, picture.SortingOrder) = (Resources.Sprite("Effects", "BlobShadow"), SpriteLayerHelper.Shadows));

        ParticleSystem Add(string name, bool playing = false) =>
            ParticleEffect.Load(name).AddTo(new SceneObject(name, effects.Transform), Ball.LooseOrder, system =>
            {
                system.PlayOnEnable = playing;
                FieldSurface.Tint(system);
            });
    }
}
