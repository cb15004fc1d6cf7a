namespace FumbleStar;

/// <summary>Shows a rig's virtual cameras one after another, each for a random time.</summary>
public sealed class CycleVirtualCameras : Component
{
    public enum UpdateMode { Scaled = 0, Unscaled = 1 }

    private const int ShownPriority = 20, OtherPriority = 1;

    public float minCycleTime, maxCycleTime; // shortest and longest time for a camera, in seconds
    public UpdateMode updateTime;            // game time or real time

    private float cycleTimer, currentCycleTime;
    private int currentCameraIndex;

    protected override void OnStart() => PickCycleTime();

    private void PickCycleTime() => currentCycleTime = World.CosmeticRandom.Range(minCycleTime, maxCycleTime);

    protected override void OnFrame()
    {
        cycleTimer += updateTime == UpdateMode.Scaled ? Clock.Delta : Clock.RealDelta;
        if (cycleTimer < currentCycleTime) return;
        cycleTimer = 0;
        PickCycleTime();
        currentCameraIndex = currentCameraIndex + 1 < Transform.ChildCount ? currentCameraIndex + 1 : 0;
        SetActiveCamera(currentCameraIndex);
    }

    public void SetActiveCamera(int index)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.Child(i).Object.GetComponent<VirtualCamera>() is { } camera)
                camera.priority = i == index ? ShownPriority : OtherPriority;
        }
    }
}
