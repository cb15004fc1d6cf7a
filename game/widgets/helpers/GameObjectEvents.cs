namespace FumbleStar;

/// <summary>
/// Invokes callbacks when its object is created, enabled, disabled or destroyed:
/// <c>solid.AddComponent&lt;GameObjectEvents&gt;().onDestroy.Add(Fall)</c>.
/// </summary>
public sealed class GameObjectEvents : Component
{
    public readonly Listeners onAwake = new(), onStart = new(), onEnable = new(), onDisable = new(), onDestroy = new();

    /// <summary>Invoked one frame after <see cref="onStart"/> and <see cref="onEnable"/>, at the end of that frame.</summary>
    public readonly Listeners onDelayStart = new(), onDelayEnable = new();

    protected override void OnWake() => onAwake.Invoke();

    protected override void OnEnable()
    {
        onEnable.Invoke();
        StartRoutine(Later(onDelayEnable));
    }

    protected override void OnStart()
    {
        onStart.Invoke();
        StartRoutine(Later(onDelayStart));
    }

    private static IEnumerator<Wait> Later(Listeners listeners)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        listeners.Invoke();
    }

    protected override void OnDisable() => onDisable.Invoke();
    protected override void OnDestroy() => onDestroy.Invoke();
}
