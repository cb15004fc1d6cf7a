namespace FumbleStar;

/// <summary>Removes its object, or another one, after a time.</summary>
public sealed class DestroyAfterDelay : Component
{
    public float Delay; // seconds
    public bool BeginTimerOnStart = true;
    public SceneObject? targetIfNotSelf;

    protected override void OnStart()
    {
        if (BeginTimerOnStart) BeginTimer();
    }

    public void BeginTimer() => StartRoutine(delayDestroy());

    private IEnumerator<Wait> delayDestroy() => Wait.Seconds(Delay).Then(() => (targetIfNotSelf ?? Object).Destroy());
}
