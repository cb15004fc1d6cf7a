namespace FumbleStar;

/// <summary>Lets a piece of the interface tremble about its place for a moment.</summary>
public sealed class ShakeImage : Component
{
    public float shakeDuration = 0.35f; // seconds
    public float shakeStrength = 9;     // how far, at most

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
                Transform.LocalPosition = originalPos + new Vector3(World.ShowChance.PointInCircle() * shakeStrength, 0);
                yield return Wait.EndOfFrame;
            }
        }
        finally
        {
            Transform.LocalPosition = originalPos; // also when it is cut short
        }
    }
}
