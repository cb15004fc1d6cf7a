using System.Numerics;

namespace Engine;

/// <summary>
/// Protects against double clicks. Quick presses at the same place form a series, which acts only on the control that its first press hit.
/// So the second press of a double click can't reach what the first one has opened.
/// </summary>
internal sealed class PressSeries(World world)
{
    private const double Pause = 0.4;        // shortest pause between two series, in seconds
    private const double ReactionTime = 0.3; // seconds until a user can react to a control that has just appeared
    private const double ReadingTime = 0.75; // seconds until a user can have read what has appeared under the pointer or focus

    private const float PlaceRadius = 0.07f; // largest distance between presses at the same place, as a share of the screen's height

    private Vector2? place; // position of the last press in pixels; null for a key
    private SceneObject? target; // the control on which the series acts; null for none
    private double firstTime; // real time at which the first press of the series was released
    private bool hasMovedFocus, beganDeliberately = true;

    /// <summary>Real time of the last press or release.</summary>
    public double LastTime { get; private set; }

    /// <summary>Number of presses in the series.</summary>
    public int Count { get; private set; }

    /// <summary>True during the callback for a click.</summary>
    public bool IsBeingHandled { private get; set; }

    private double Now => world.Clock.RealTime;

    /// <summary>See <see cref="EventSystem.IsPressDeliberate"/>. After a pause, the last press no longer matters.</summary>
    public bool IsDeliberate => Now - LastTime >= Pause || beganDeliberately && IsFirstPressActing;

    /// <summary>
    /// True if the first press of the series causes what happens now. Large buttons act a moment later, when the user may have pressed
    /// again.
    /// </summary>
    private bool IsFirstPressActing => Count <= 1 || !IsBeingHandled && Now - firstTime < Pause;

    /// <summary>Counts a press. Returns true if it may click what it has hit.</summary>
    /// <param name="hit">The object under the pointer or focus; null for none.</param>
    /// <param name="at">Position of the pointer in pixels; null for a key.</param>
    public bool Add(SceneObject? hit, Vector2? at)
    {
        var pause = Now - LastTime;
        var isSamePlace = IsSamePlace(at);
        (place, hasMovedFocus) = (at, false);
        if (isSamePlace && pause < Pause) Continue(hit);
        else Begin(hit, isSamePlace, pause);
        Release();
        return target is not null;
    }

    /// <summary>True if a press is near the last one, or if the focus hasn't moved since.</summary>
    private bool IsSamePlace(Vector2? at) =>
        at is not { } point ? !hasMovedFocus : place is { } last && Vector2.Distance(point, last) < PlaceRadius * world.Screen.Y;

    private bool IsTarget(SceneObject? hit) => hit is not null && hit == target;

    /// <summary>True for a control that may be pressed by accident: it only skips something, or it is disabled.</summary>
    private static bool IsHarmless(SceneObject? hit) => hit?.GetComponent<Control>() is { TakesQuickPresses: true } or { IsUsable: false };

    /// <summary>
    /// <summary>
    /// Adds a press to the series. It has no effect if it hits another control than the first press, unless that is harmless.
    /// </summary>
    /// </summary>
    private void Continue(SceneObject? hit)
    {
        Count++;
        if (IsTarget(hit)) return;
        target = IsHarmless(hit) ? hit : null;
        beganDeliberately = false;
    }

    /// <summary>
    /// Begins a new series. Its first press has no effect on a control that has just appeared by itself, unless it is harmless.
    /// </summary>
    /// <param name="pause">Seconds since the last press.</param>
    private void Begin(SceneObject? hit, bool isSamePlace, double pause)
    {
        var age = Now - (hit?.GetComponent<Control>()?.EnabledTime ?? double.NegativeInfinity);
        var hasOpenedByItself = pause - age > EventSystem.PressEffectTime; // too long after the last press to be its effect
        var isUnseen = hasOpenedByItself && age < ReactionTime;
        Count = 1;
        beganDeliberately = age >= Pause && pause >= TimeToRead(hit, isSamePlace);
        target = isUnseen && !IsHarmless(hit) ? null : hit;
    }

    /// <summary>Returns how long the user needs after the last press to read a price that it may have revealed.</summary>
    private double TimeToRead(SceneObject? hit, bool isSamePlace)
    {
        if (IsTarget(hit)) return 0; // the price was there before
        if (isSamePlace) return ReadingTime;
        var hasClosed = target is { ActiveInHierarchy: false }; // as after closing a popup that covered the price
        return hasClosed ? Pause : 0;
    }

    /// <summary>Counts the release of a pointer or key. The pause until the next press is measured from here.</summary>
    public void Release()
    {
        LastTime = Now;
        if (Count == 1) firstTime = LastTime;
    }

    /// <summary>See <see cref="EventSystem.ForgetPressedControl"/>.</summary>
    public void ForgetTarget() => target = null;

    /// <summary>Ends a series of key presses. Called when an arrow key has moved the focus.</summary>
    public void MoveFocus() => hasMovedFocus = true;
}
