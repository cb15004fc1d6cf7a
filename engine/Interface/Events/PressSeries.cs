using System.Numerics;

namespace Engine;

/// <summary>
/// Protects against double clicks. Quick presses at the same place form a series, which acts only on the control that its first press hit.
/// So the second press of a double click can't reach what the first one has opened.
/// </summary>
internal sealed class PressSeries(World world)
{
    // Real seconds
    private const double Pause = 0.4;        // shortest pause between two series
    private const double ReactionTime = 0.3; // until a user can react to what has appeared
    private const double ReadingTime = 0.75; // until a user can have read what has appeared under the pointer or focus

    private const float PlaceRadius = 0.07f; // share of the screen's height

    private Vector2? place; // position of the last press in pixels; null for a key
    private SceneObject? target; // the control on which the series acts; null for none
    private double start;
    private bool hasMovedFocus, isDeliberate = true;

    /// <summary>Real time of the last press or release.</summary>
    public double LastTime { get; private set; }

    /// <summary>Number of presses in the series.</summary>
    public int Count { get; private set; }

    /// <summary>True during the callback for a click. Large buttons act a moment later, when the user may have pressed again.</summary>
    public bool IsBeingHandled { private get; set; }

    /// <summary>
    /// See <see cref="EventSystem.IsPressDeliberate"/>. Of a series, only the first press counts, also if its button acts a moment later.
    /// </summary>
    public bool IsDeliberate
    {
        get
        {
            var now = world.Clock.RealTime;
            return now - LastTime >= Pause || isDeliberate && (Count <= 1 || !IsBeingHandled && now - start < Pause);
        }
    }

    /// <summary>Counts a press. Returns true if it may click what it has hit.</summary>
    /// <param name="hit">The object under the pointer or focus; null for none.</param>
    /// <param name="at">Position of the pointer in pixels; null for a key.</param>
    public bool Add(SceneObject? hit, Vector2? at)
    {
        var control = hit?.GetComponent<Control>();
        var isHarmless = control is { TakesQuickPresses: true } or { IsUsable: false };
        var pause = world.Clock.RealTime - LastTime;
        var age = world.Clock.RealTime - (control?.EnabledTime ?? double.NegativeInfinity);
        var isSamePlace = at is { } point ? place is { } before && Vector2.Distance(point, before) < PlaceRadius * world.Screen.Y : !hasMovedFocus;
        var isSameTarget = hit is not null && hit == target;
        var hasClosed = target is { ActiveInHierarchy: false }; // as after closing a popup
        (place, hasMovedFocus) = (at, false);
        if (isSamePlace && pause < Pause)
        {
            Count++;
            if (!isSameTarget) (target, isDeliberate) = (isHarmless ? hit : null, false);
        }
        else
        {
            Count = 1;
            // The user can't have read a price that is new, or that something has covered until now.
            var timeToRead = isSameTarget ? 0 : isSamePlace ? ReadingTime : hasClosed ? Pause : 0;
            isDeliberate = age >= Pause && pause >= timeToRead;
            var hasOpenedByItself = pause - age > EventSystem.PressEffectTime;
            target = hasOpenedByItself && age < ReactionTime && !isHarmless ? null : hit; // The user has aimed at something else.
        }
        Release();
        return target is not null;
    }

    /// <summary>Counts the release of a pointer or key. The pause until the next press is measured from here.</summary>
    public void Release()
    {
        LastTime = world.Clock.RealTime;
        if (Count == 1) start = LastTime;
    }

    /// <summary>See <see cref="EventSystem.ForgetPressedControl"/>.</summary>
    public void ForgetTarget() => target = null;

    /// <summary>Ends a series of keys. Called when an arrow key has moved the focus.</summary>
    public void MoveFocus() => hasMovedFocus = true;
}
