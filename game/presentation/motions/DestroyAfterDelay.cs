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

/// <summary>Destroys its object after some seconds; 0 for never.</summary>
public sealed class SelfDestruct : Component
{
    public float selfdestruct_in = 4;

    protected override void OnStart()
    {
        if (selfdestruct_in != 0) Object.Destroy(selfdestruct_in);
    }
}
