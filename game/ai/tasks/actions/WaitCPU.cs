namespace FumbleStar;

/// <summary>Waits for a random reaction time. The user's character never waits.</summary>
public sealed class WaitCPU : ActionTask
{
    public Shared<float> waitMin = 0, waitMax = 0; // least and greatest reaction time, in seconds

    private double startTime, pauseTime;
    private float waitDuration;

    protected override void OnStart()
    {
        startTime = Clock.Time;
        waitDuration = GameRandom.Range(waitMin, waitMax);
    }

    protected override void OnPause(bool paused)
    {
        if (paused) pauseTime = Clock.Time;
        else startTime += Clock.Time - pauseTime;
    }

    protected override TaskResult Play()
    {
        var done = thisPlayer.isUserControlling || waitDuration == 0 || Clock.Time > startTime + waitDuration;
        return done ? TaskResult.Success : TaskResult.Running;
    }
}
