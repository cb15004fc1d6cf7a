using System.Numerics;

namespace Engine;

/// <summary>
/// Protects against accidental double clicks. Quick presses at the same place form a series, which for a second acts only on the control
/// that its first press has hit. So the second press of a double click can't reach a control that the first press has opened.
/// </summary>
internal sealed class PressSeries(World world)
{
    private const double Pause = 0.4;        // shortest pause between two series, in seconds
    private const double ReactionTime = 0.3; // seconds until a user can react to a control that has just appeared
    private const double ReadingTime = 0.75; // seconds until a user can have read what has appeared under the pointer or focus

    // Seconds after a press during which quick further presses can't click other controls. The time is longer if no control was hit lately,
    // as during a match. Otherwise, a user who still presses keys when the match ends might start another one.
    private const double LongestBlock = 1, LongestBlockAfterMatch = 4;

    private const float PlaceRadius = 0.04f; // largest distance between presses at the same place, as a share of the screen's height

    private Vector2? place; // position of the last press in pixels; null for a key
    private SceneObject? target; // the only control that presses of this series can click; null for none
    private double firstTime; // real time of the series' first press or, once that was released, of its release
    private double blockEnd; // real time from which the series can click other controls
    private double hitTime = double.NegativeInfinity; // real time of the last press that could click a control
    private bool hasMovedFocus, beganDeliberately = true, beganBesideControls;

    /// <summary>Real time of the last press or release.</summary>
    public double LastTime { get; private set; }

    /// <summary>Number of presses in the series.</summary>
    public int Count { get; private set; }

    /// <summary>True while the callback for a click runs.</summary>
    public bool IsBeingHandled { private get; set; }

    private double Now => world.Clock.RealTime;

    /// <summary>
    /// False if the last press may have been an accident: a repeated press, one on a control that the user can't have read yet, or a key
    /// press on a control that was not highlighted. True again after 0.4 seconds without a press or release.
    /// </summary>
    public bool IsDeliberate => Now - LastTime >= Pause || beganDeliberately && IsFirstPressActing;

    /// <summary>
    /// True if the current action was caused by the first press of the series, not by a repeated one. Large buttons act a moment after a
    /// press, when the user may already have pressed again.
    /// </summary>
    private bool IsFirstPressActing => Count <= 1 || !IsBeingHandled && Now - firstTime < Pause;

    /// <summary>Counts a press. Returns true if the press may click the object that it has hit.</summary>
    /// <param name="hit">The object under the pointer or focus; null for none.</param>
    /// <param name="at">Position of the pointer in pixels; null for a key.</param>
    public bool Add(SceneObject? hit, Vector2? at)
    {
        var pause = Now - LastTime;
        var isSamePlace = IsSamePlace(at);
        (place, hasMovedFocus) = (at, false);
        if (isSamePlace && pause < Pause) Continue(hit);
        else Begin(hit, isSamePlace, pause);
        // Presses that are blocked don't prolong the time until other controls can be clicked.
        if (target is not null) hitTime = Now;
        if (hit is null || Count == 1 || IsTarget(hit))
            blockEnd = Now + (Now - hitTime < LongestBlock ? LongestBlock : LongestBlockAfterMatch);
        Release();
        return target is not null;
    }

    /// <summary>True if a pointer press is near the last press or, for a key, if the selection hasn't moved since the last press.</summary>
    private bool IsSamePlace(Vector2? at) =>
        at is not { } point ? !hasMovedFocus : place is { } last && Vector2.Distance(point, last) < PlaceRadius * world.Screen.Y;

    private bool IsTarget(SceneObject? hit) => hit is not null && hit == target;

    /// <summary>True if an accidental press on the control does no harm: the control accepts quick presses, or it is disabled.</summary>
    private static bool IsHarmless(SceneObject? hit) => hit?.GetComponent<Control>() is { TakesQuickPresses: true } or { IsUsable: false };

    /// <summary>
    /// Counts a repeated press. At first, it can click only the control that the first press has hit, or one on which an accidental press
    /// does no harm.
    /// </summary>
    private void Continue(SceneObject? hit)
    {
        Count++;
        if (IsTarget(hit)) return;
        target = IsHarmless(hit) || Now >= blockEnd ? hit : null;
        beganDeliberately = false;
    }

    /// <summary>
    /// Begins a new series with a press. The press can't click a control that has just appeared by itself, unless an accidental press on
    /// that control does no harm.
    /// </summary>
    /// <param name="pause">Seconds since the last press.</param>
    private void Begin(SceneObject? hit, bool isSamePlace, double pause)
    {
        var age = Now - (hit?.GetComponent<Control>()?.EnabledTime ?? double.NegativeInfinity);
        var hasOpenedByItself = pause - age > EventSystem.PressEffectTime; // the control appeared too late to be an effect of the press
        var isUnseen = hasOpenedByItself && age < ReactionTime;
        Count = 1;
        beganBesideControls = hit is null;
        beganDeliberately = age >= Pause && pause >= TimeToRead(hit, isSamePlace);
        target = isUnseen && !IsHarmless(hit) ? null : hit;
    }

    /// <summary>
    /// Returns the seconds since the last press after which a new press counts as deliberate. The last press may have revealed a price,
    /// which the user needs time to read.
    /// </summary>
    private double TimeToRead(SceneObject? hit, bool isSamePlace)
    {
        if (IsTarget(hit)) return 0; // the same control as before, so its price was already visible
        if (isSamePlace) return ReadingTime;
        var hasClosed = target is { ActiveInHierarchy: false }; // the last press has closed a popup that may have covered the price
        return hasClosed ? Pause : 0;
    }

    /// <summary>
    /// Stores the time at which a pointer or key was pressed or released. The pause until the next press is measured from that time.
    /// </summary>
    public void Release()
    {
        LastTime = Now;
        if (Count == 1) firstTime = LastTime;
    }

    /// <summary>Makes further presses of the series have no effect on the control that its first press has hit.</summary>
    public void ForgetTarget() => target = null;

    /// <summary>Makes the last press count as an accident. Called if the pressed control did not look selected.</summary>
    public void MarkAsAccident() => beganDeliberately = false;

    /// <summary>
    /// Called after an arrow key, which usually moves the focus. The next key then begins another series. But several quick presses beside
    /// all controls go on as one series: users who still press keys after a match use arrow keys, too.
    /// </summary>
    public void MoveFocus()
    {
        if (beganBesideControls && Count > 1 && Now - LastTime < Pause) Release();
        else hasMovedFocus = true;
    }
}
