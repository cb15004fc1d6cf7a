namespace FumbleStar;

/// <summary>One reason for a camera to zoom, such as a throw: lerps the field of view from its value at the start.</summary>
internal struct FieldOfViewLerp
{
    private float from, time;

    public bool On { get; private set; }

    /// <summary>Starts or ends the change. Returns true if it wasn't in that state before.</summary>
    /// <param name="view">Current field of view.</param>
    public bool Set(bool on, float view)
    {
        if (on == On) return false;
        (On, from, time) = (on, view, 0);
        return true;
    }

    public float Advance(float seconds, float to, float duration)
    {
        time += seconds;
        return float.Lerp(from, to, Maths.Progress(time, duration));
    }

    public readonly bool IsOver(float duration) => time >= duration;
}
