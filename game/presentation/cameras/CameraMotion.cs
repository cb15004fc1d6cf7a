namespace FumbleStar;

/// <summary>A movement towards whoever has scored: there, a while with him, and back.</summary>
public sealed class CameraMotion
{
    public enum FocusMode { Instant = 0, Slerp = 1 }

    public float xMovement, yMovement, zMovement; // how far it goes, in units of the field
    public float xOffset;                         // how far beside the scorer it comes to stand, towards the middle of the field
    public bool focusOnTarget;                    // turns towards the scorer
    public FocusMode focusMode;                   // at once, or on the way
    public float transitionInDuration, holdDuration, transitionOutDuration; // seconds
}

/// <summary>Leads through the three parts of a <see cref="CameraMotion"/>.</summary>
internal sealed class MotionCourse
{
    public enum Part { None, In, Hold, Out }

    private float timer;

    public CameraMotion Motion { get; private set; } = new();
    public Part Now { get; private set; }

    /// <summary>How much of the present part is done, 0 to 1.</summary>
    public float Progress => Maths.Progress(timer, Duration);

    private float Duration => Now switch
    {
        Part.In => Motion.transitionInDuration,
        Part.Hold => Motion.holdDuration,
        _ => Motion.transitionOutDuration,
    };

    public void Begin(CameraMotion motion) => (Motion, Now, timer) = (motion, Part.In, 0);
    public void End() => Now = Part.None;
    public void Pass(float seconds) => timer += seconds;

    /// <summary>Goes on to the next part when this one is over; true if so.</summary>
    public bool Turn()
    {
        if (Now == Part.None || Progress < 1) return false;
        (Now, timer) = (Now == Part.Out ? Part.None : Now + 1, 0);
        return true;
    }
}
