namespace FumbleStar;

/// <summary>Spins an object. Friction slows only a positive spin, which is counter-clockwise.</summary>
public sealed class TransformSpinController : Component
{
    /// <summary>Exponential decay rate of a positive spin, per second. A negative spin doesn't decay.</summary>
    private const float Friction = 10;

    public float spin; // degrees in each physics step
    public Transform? spinTransform;

    public void Spin(float speed) => spin += speed;

    protected override void OnPhysicsStep()
    {
        if (spin == 0 || spinTransform.OrNull() is not { } thing) return;
        thing.LocalEulerAngles = new Vector3(0, 0, thing.LocalEulerAngles.Z + spin * Clock.StepScale);
        if (spin > 0) spin -= Friction * spin * Clock.Delta;
    }
}
