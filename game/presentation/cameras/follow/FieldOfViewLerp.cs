namespace FumbleStar;

/// <summary>Lerps a camera's field of view in one situation, such as an aimed throw.</summary>
internal struct FieldOfViewLerp
{
    private float from, time;

    public bool On { get; private set; }

    /// <summary>Starts the lerp from the current field of view, or ends it. Returns false if that changes nothing.</summary>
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
