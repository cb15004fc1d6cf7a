namespace FumbleStar;

/// <summary>A marker that pops up, moves a short way and disappears. Runs in real time, also during a pause.</summary>
public sealed class ActionMarkerController : Component
{
    public Vector3 movement = new(0, 1.7f, 0);
    public float speedMultiplier = 2; // fraction of the movement per second
    public float lifetime = 0.9f;     // real seconds

    private Vector3 startPos;
    private float timer;

    protected override void OnStart()
    {
        startPos = Transform.LocalPosition;
        Object.AddComponent<Animator>(animator => (animator.Machine, animator.Time) = (StateMachine.Load("effects/action-marker"), AnimationTime.Real));
    }

    protected override void OnFrame()
    {
        timer += Clock.RealDelta;
        Transform.LocalPosition = startPos + movement * MathF.Min(1, timer * speedMultiplier);
        if (timer >= lifetime) Object.Destroy();
    }
}
