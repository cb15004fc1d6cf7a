namespace FumbleStar;

/// <summary>Lets others hear what becomes of an object, for small things that deserve no component of their own: <c>solid.AddComponent&lt;GameObjectEvents&gt;().onDestroy.Add(Fall)</c>.</summary>
public sealed class GameObjectEvents : Component
{
    public readonly Listeners onAwake = new(), onStart = new(), onEnable = new(), onDisable = new(), onDestroy = new();

    /// <summary>A frame later, when everything else has found its place.</summary>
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
