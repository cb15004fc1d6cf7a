namespace FumbleStar;

/// <summary>
/// Text that rises from a collected item, then stays for as long as it has risen, and disappears. Runs in real time, also during a pause.
/// </summary>
public sealed class PickupTextLerp : Component
{
    public float time = 1;     // seconds for which the text rises
    public float movement;     // distance by which the text rises

    private Vector3 destination;
    private float timer;

    protected override void OnStart() => destination = Transform.Position + new Vector3(0, movement, 0);

    protected override void OnFrame()
    {
        timer += Clock.RealDelta;
        Transform.Position = Vector3.Lerp(Transform.Position, destination, Math.Clamp(timer / time, 0, 1));
        if (timer > 2 * time) Object.Destroy();
    }
}
