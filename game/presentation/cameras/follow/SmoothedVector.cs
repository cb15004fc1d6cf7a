namespace FumbleStar;

/// <summary>Moves a value towards a target with a critically damped spring, so that its speed never jumps.</summary>
internal struct SmoothedVector
{
    public Vector3 Value { get; private set; }

    /// <summary>Change of the value per second.</summary>
    public Vector3 Speed { get; private set; }

    public void Jump(Vector3 to) => (Value, Speed) = (to, default);

    /// <summary>Moves the value by an offset and adds to its speed.</summary>
    public void Shift(Vector3 by, Vector3 faster = default) => (Value, Speed) = (Value + by, Speed + faster);

    /// <param name="lag">Smoothing time in seconds; 0 jumps to the target.</param>
    public void Follow(Vector3 target, float lag, float seconds)
    {
        if (lag <= 0)
        {
            Jump(target);
            return;
        }
        // Formula for a critically damped spring, which is right for any frame rate.
        var frequency = 2 / lag;
        var offset = Value - target;
        var drift = (Speed + frequency * offset) * seconds;
        var decay = MathF.Exp(-frequency * seconds);
        Speed = (Speed - frequency * drift) * decay;
        Value = target + (offset + drift) * decay;
    }
}
