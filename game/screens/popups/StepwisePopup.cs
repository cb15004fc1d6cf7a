namespace FumbleStar;

/// <summary>
/// Popup that shows step by step what has happened, and what the user has won. An early press skips to the end, and only the next one
/// closes the popup. Quick presses within a second count as one.
/// </summary>
public abstract class StepwisePopup : PopupView
{
    // Real seconds after the last step in which presses don't close the popup. LongLookTime is for quickly repeated presses.
    private const float LookTime = 0.4f, LongLookTime = 1;

    private Routine? steps;
    private bool isFinished; // true once everything has been shown
    private double finishTime;

    public override int Priority => 3;

    /// <summary>
    /// Routine that animates the contents, one piece after another. An early press stops it and calls <see cref="ShowRest"/>.
    /// </summary>
    protected abstract IEnumerator<Wait> ShowSteps();

    /// <summary>Shows at once what <see cref="ShowSteps"/> hasn't shown yet.</summary>
    protected abstract void ShowRest();

    /// <summary>Called when the user closes the popup, before it disappears.</summary>
    protected abstract void OnClosing();

    protected override void OnStart()
    {
        InitialFocus!.TakesQuickPresses = true; // an early press only skips to the end
        steps = StartRoutine(RunSteps());
    }

    private IEnumerator<Wait> RunSteps()
    {
        for (var showing = ShowSteps(); showing.MoveNext();) yield return showing.Current;
        Finish();
    }

    /// <summary>Shows the remaining steps at once, if a popup with a higher priority has interrupted them.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (steps is { Done: true } && !isFinished) SkipToEnd();
    }

    private void SkipToEnd()
    {
        if (steps is null) return; // there is nothing to skip before the first step
        steps.Stop();
        ShowRest();
        Finish();
    }

    private void Finish() => (isFinished, finishTime) = (true, Clock.RealTime);

    public sealed override void OnCancel()
    {
        if (!isFinished) SkipToEnd();
        else if (Clock.RealTime - finishTime > (World.Interface.IsPressDeliberate ? LookTime : LongLookTime))
        {
            OnClosing();
            Close();
        }
    }
}
