namespace FumbleStar;

/// <summary>Shakes an interface element for a moment.</summary>
public sealed class ShakeImage : Component
{
    public float shakeDuration = 0.35f; // seconds that the shake lasts
    public float shakeStrength = 9;     // largest distance from the usual position, in canvas units

    private Routine? shaking;

    public void StartShake() => RestartRoutine(ref shaking, Shake());

    public void ResetPosition() => shaking?.Stop();

    private IEnumerator<Wait> Shake()
    {
        var originalPos = Transform.LocalPosition;
        try
        {
            for (var timer = 0f; timer < shakeDuration; timer += Clock.Delta)
            {
                Transform.LocalPosition = originalPos + new Vector3(World.CosmeticRandom.PointInCircle() * shakeStrength, 0);
                yield return Wait.EndOfFrame;
            }
        }
        finally
        {
            Transform.LocalPosition = originalPos; // runs even if the shake is stopped early
        }
    }
}
