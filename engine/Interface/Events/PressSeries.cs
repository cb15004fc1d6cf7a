using System.Numerics;

namespace Engine;

/// <summary>
/// Protects against double clicks. Quick presses at the same place form a series, which acts only on the control that its first press hit.
/// So the second press of a double click can't reach what the first one has opened.
/// </summary>
internal sealed class PressSeries(World world)
{
    // Real seconds
    private const double Pause = 0.4;        // between two presses, from which they are no series
    private const double ReactionTime = 0.3; // until a user can react to what has appeared
    private const double ReadingTime = 0.75; // until a user can have read what has appeared under the pointer or focus

    private const float PlaceRadius = 0.07f; // share of the screen's height

    private Vector2? place; // in pixels; null after a key
    private SceneObject? target; // control on which the series acts; null for none
    private double start;
    private bool hasMovedFocus, isDeliberate = true;

    /// <summary>Real time of the last press or release.</summary>
    public double LastTime { get; private set; }

    /// <summary>Number of presses in the series.</summary>
    public int Count { get; private set; }

    /// <summary>True while the clicked control handles the last press. Large buttons act later, when there may have been another press.</summary>
    public bool IsBeingHandled { private get; set; }

    /// <summary>See <see cref="EventSystem.IsPressDeliberate"/>.</summary>
    public bool IsDeliberate
    {
        get
        {
            var now = world.Clock.RealTime;
            return now - LastTime >= Pause || isDeliberate && (Count <= 1 || !IsBeingHandled && now - start < Pause);
        }
    }

    /// <summary>Counts a press, and returns whether it may act on what it has hit.</summary>
    /// <param name="hit">Null for a press beside all controls.</param>
    /// <param name="at">Place of the pointer in pixels; null for a key.</param>
    public bool Add(SceneObject? hit, Vector2? at)
    {
        var control = hit?.GetComponent<Control>();
        var isHarmless = control is { TakesQuickPresses: true } or { IsUsable: false };
        var pause = world.Clock.RealTime - LastTime;
        var age = world.Clock.RealTime - (control?.EnabledTime ?? double.NegativeInfinity);
        var isSamePlace = at is { } point ? place is { } before && Vector2.Distance(point, before) < PlaceRadius * world.Screen.Y : !hasMovedFocus;
        var isSameTarget = hit is not null && hit == target;
        var hasClosed = target is { ActiveInHierarchy: false }; // the control that was pressed last is gone
        (place, hasMovedFocus) = (at, false);
        if (isSamePlace && pause < Pause)
        {
            Count++;
            if (!isSameTarget) (target, isDeliberate) = (isHarmless ? hit : null, false);
        }
        else
        {
            Count = 1;
            isDeliberate = age >= Pause && (isSameTarget || pause >= (isSamePlace ? ReadingTime : hasClosed ? Pause : 0));
            var hasOpenedByItself = pause - age > EventSystem.PressEffectTime;
            target = hasOpenedByItself && age < ReactionTime && !isHarmless ? null : hit; // The user has aimed at something else.
        }
        Release();
        return target is not null;
    }

    /// <summary>Counts the release of a pointer or key, from which the next press is timed.</summary>
    public void Release()
    {
        LastTime = world.Clock.RealTime;
        if (Count == 1) start = LastTime;
    }

    /// <summary>Ends a series of keys, because the user has moved the focus.</summary>
    public void MoveFocus() => hasMovedFocus = true;
}
