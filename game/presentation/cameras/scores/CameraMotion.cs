namespace FumbleStar;

/// <summary>A camera motion after a score: up to the scorer, a pause there, and back.</summary>
public sealed class CameraMotion
{
    public enum FocusMode { Instant = 0, Slerp = 1 }

    public float xMovement, yMovement, zMovement; // how far the camera moves on each axis, in world units
    public float xOffset;                         // final distance from the scorer along the field, towards midfield
    public bool focusOnTarget;                    // true if the camera turns towards the scorer
    public FocusMode focusMode;                   // whether the camera turns to the scorer at once or gradually
    public float transitionInDuration, holdDuration, transitionOutDuration; // seconds for the approach, the pause and the return
}

/// <summary>Timer for the three parts of a <see cref="CameraMotion"/>.</summary>
internal sealed class MotionTimer
{
    public enum Part { None, In, Hold, Out }

    private float timer;

    public CameraMotion Motion { get; private set; } = new();
    public Part CurrentPart { get; private set; }

    /// <summary>Progress of the current part, 0 to 1.</summary>
    public float Progress => Maths.Progress(timer, Duration);

    private float Duration => CurrentPart switch
    {
        Part.In => Motion.transitionInDuration,
        Part.Hold => Motion.holdDuration,
        _ => Motion.transitionOutDuration,
    };

    public void Begin(CameraMotion motion) => (Motion, CurrentPart, timer) = (motion, Part.In, 0);
    public void End() => CurrentPart = Part.None;
    public void Advance(float seconds) => timer += seconds;

    /// <summary>Starts the next part if the current one is over. Returns true if it does.</summary>
    public bool StartNextPart()
    {
        if (CurrentPart == Part.None || Progress < 1) return false;
        (CurrentPart, timer) = (CurrentPart == Part.Out ? Part.None : CurrentPart + 1, 0);
        return true;
    }
}

/// <summary>Marks a position for cameras to look at after a score.</summary>
internal static class FocusTarget
{
    /// <summary>Creates a new object at the position of a transform, and destroys the previous target.</summary>
    public static void Mark(ref Transform? target, Transform where)
    {
        target.OrNull()?.Object.Destroy();
        target = new SceneObject(nameof(FocusTarget)).Transform;
        target.Position = where.Position;
    }
}
