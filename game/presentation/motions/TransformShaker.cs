namespace FumbleStar;

/// <summary>Shakes its object around its position. Set the duration and the amount, then set <see cref="shaking"/> to true.</summary>
public sealed class TransformShaker : Component
{
    public float shakeDuration;          // real seconds
    public float shakeAmount = 0.7f;     // largest distance in units
    public float decreaseFactor = 1;     // factor for the speed at which shakeDuration runs out
    public bool shaking;

    private bool prevShaking;
    private Vector3 originalPos;

    protected override void OnEnable() => originalPos = Transform.LocalPosition;

    protected override void OnFrame()
    {
        if (shaking != prevShaking)
        {
            prevShaking = shaking;
            if (shaking) originalPos = Transform.LocalPosition;
            else
            {
                shakeDuration = 0;
                Transform.LocalPosition = originalPos;
            }
        }
        if (!shaking) return;
        var away = World.CosmeticRandom.PointInCircle() * shakeAmount;
        Transform.LocalPosition = originalPos + new Vector3(away, 0);
        shakeDuration -= Clock.RealDelta * decreaseFactor;
        if (shakeDuration > 0) return;
        shakeDuration = 0;
        shaking = false;
    }
}
