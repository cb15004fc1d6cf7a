namespace FumbleStar;

/// <summary>Chooses among several cameras, in levels that have more than one.</summary>
public sealed class CameraDirector : Component
{
    public const int Normal = 0, Zoomed = 3, Overview = 4;

    private static CameraDirector? present;

    public static CameraDirector? instance => present.OrNull();

    public int state;

    /// <summary>Whom the touchdown camera films.</summary>
    public Transform? touchdownTarget { get; private set; }

    protected override void OnWake() => present = this;

    public void SwitchToTouchdownCamera(Transform target) => touchdownTarget = target;
}
