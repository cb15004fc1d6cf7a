namespace FumbleStar;

/// <summary>Something for which a camera takes in more or less: it goes there from what it showed when that began, in its own time.</summary>
internal struct ViewChange
{
    private float from, time;

    public bool On { get; private set; }

    /// <summary>Sets whether it goes on; true if that is new.</summary>
    /// <param name="view">What the camera takes in now.</param>
    public bool Set(bool on, float view)
    {
        if (on == On) return false;
        (On, from, time) = (on, view, 0);
        return true;
    }

    public float Pass(float seconds, float to, float duration)
    {
        time += seconds;
        return float.Lerp(from, to, Maths.Progress(time, duration));
    }

    public readonly bool IsOver(float duration) => time >= duration;
}
