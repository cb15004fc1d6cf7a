namespace FumbleStar;

/// <summary>Dust, stars and confetti where the match asks for them.</summary>
public sealed class GameEffectsController : Component
{
    private static GameEffectsController? present;

    public static GameEffectsController? instance => present.OrNull();

    /// <summary>Before everybody who plays.</summary>
    private const int Order = 3000;

    /// <summary>A ball that comes down more slowly than this raises no dust, in units a second.</summary>
    private const float SoftLanding = 3;

    public bool effectsEnabled = true;
    public bool BallLandedEffectOn = true;
    public bool speechBubbleActive;

    /// <summary>Two colours of team 1, then two of team 2.</summary>
    public Color[] confettiColors { get; private set; } = [];

    protected override void OnWake() => present = this;

    public void SetConfettiColors(Color team1Color1, Color team1Color2, Color team2Color1, Color team2Color2) =>
        confettiColors = [team1Color1, team1Color2, team2Color1, team2Color2];

    public void PlayerHit(float x, float y, float z, float strength) => ParticleEffect.Load("PlayerHit").PlayAt(new Vector3(x, y, z), Order);

    public void Explosion(Vector3 point) => ParticleEffect.Load("Explosion").PlayAt(point, Order);

    public void BallLanded(Vector3 point, Vector3 velocity)
    {
        if (velocity.Length() >= SoftLanding) ParticleEffect.Load("BallDust").PlayAt(point, Order);
    }
}
