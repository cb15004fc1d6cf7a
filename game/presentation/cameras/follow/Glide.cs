namespace FumbleStar;

/// <summary>Goes after a value as something heavy does: its speed never changes at once.</summary>
internal struct Glide
{
    private Vector3 speed;

    public Vector3 Value { get; private set; }

    public void Jump(Vector3 to) => (Value, speed) = (to, default);

    /// <summary>Goes on from another place as fast as before, or so much faster.</summary>
    public void Shift(Vector3 by, Vector3 faster = default) => (Value, speed) = (Value + by, speed + faster);

    /// <param name="lag">How long it takes for most of the way.</param>
    public void Follow(Vector3 target, float lag, float seconds)
    {
        if (lag <= 0)
        {
            Jump(target);
            return;
        }
        // The exact way of a spring with just enough friction not to swing.
        var pull = 2 / lag;
        var away = Value - target;
        var drift = (speed + pull * away) * seconds;
        var left = MathF.Exp(-pull * seconds);
        speed = (speed - pull * drift) * left;
        Value = target + (away + drift) * left;
    }
}
