namespace FumbleStar;

/// <summary>Recognises double clicks and rapid presses, which count as one press.</summary>
/// <param name="owner">Component that runs the timer.</param>
internal sealed class PressDebouncer(Component owner)
{
    internal const float DefaultMaxSeconds = 1; // real seconds after which presses count again, however rapid they are
    private const float DoubleClick = 0.4f; // real seconds

    private Routine? series;

    /// <summary>Real seconds without a press after which the next one counts again.</summary>
    public float MinPause { private get; init; } = 0.3f;

    /// <summary>Real seconds after which the next press counts in any case.</summary>
    public float MaxSeconds { private get; init; } = DefaultMaxSeconds;

    /// <summary>True while further presses count as the same one.</summary>
    public bool IsActive => series is { Done: false };

    public void Begin() => owner.RestartRoutine(ref series, AwaitPause());

    private IEnumerator<Wait> AwaitPause()
    {
        for (float passed = 0, still = 0; passed < MaxSeconds && (passed < DoubleClick || still < MinPause); passed += owner.Clock.RealDelta)
        {
            yield return Wait.NextFrame;
            still = owner.World.Input.AnythingPressed ? 0 : still + owner.Clock.RealDelta;
        }
    }
}
