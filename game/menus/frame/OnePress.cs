namespace FumbleStar;

/// <summary>Whoever presses twice, or hammers, means one thing by all of that, however soon the first press has done its work.</summary>
/// <param name="owner">Where he presses.</param>
internal sealed class OnePress(Component owner)
{
    internal const float Patience = 1; // real seconds, however long he hammers
    private const float DoubleClick = 0.4f; // real seconds

    private Routine? lasting;

    /// <summary>Real seconds. Most people hammer no faster.</summary>
    public float BetweenBlows { private get; init; } = 0.3f;

    /// <summary>Real seconds.</summary>
    public float Longest { private get; init; } = Patience;

    /// <summary>He can't mean anything new yet.</summary>
    public bool Lasts => lasting is { Done: false };

    public void Begin() => owner.RestartRoutine(ref lasting, AwaitStillness());

    private IEnumerator<Wait> AwaitStillness()
    {
        for (float passed = 0, still = 0; passed < Longest && (passed < DoubleClick || still < BetweenBlows); passed += owner.Clock.RealDelta)
        {
            yield return Wait.NextFrame;
            still = owner.World.Input.AnythingPressed ? 0 : still + owner.Clock.RealDelta;
        }
    }
}
