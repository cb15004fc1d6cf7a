namespace FumbleStar;

/// <summary>
/// Popup that shows step by step what has happened, and what the user has won. An early press skips to the end, and only the next one
/// closes the popup. Rapid presses count as one.
/// </summary>
public abstract class StepwisePopup : PopupView
{
    private Routine? steps;
    private bool isFinished; // everything has been shown
    private PressDebouncer earlyPress = null!; // ignores rapid presses that began before the end

    public override int Priority => 3;

    /// <summary>Blocks nothing, as an early press only skips to the end.</summary>
    internal override void OnOpened() { }

    /// <summary>Shows everything step by step.</summary>
    protected abstract IEnumerator<Wait> ShowSteps();

    /// <summary>Shows at once what <see cref="ShowSteps"/> hasn't shown yet.</summary>
    protected abstract void ShowRest();

    /// <summary>Called when the user closes the popup.</summary>
    protected abstract void OnClosed();

    protected override void OnStart()
    {
        earlyPress = new PressDebouncer(this) { MinPause = 0.15f }; // short, as a press can't pay for anything here
        steps = StartRoutine(RunSteps());
    }

    private IEnumerator<Wait> RunSteps()
    {
        for (var story = ShowSteps(); story.MoveNext();) yield return story.Current;
        Finish();
    }

    /// <summary>Shows the rest at once, if a more urgent popup has interrupted the steps.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (steps is { Done: true } && !isFinished) SkipToEnd();
    }

    private void SkipToEnd()
    {
        if (steps is null) return; // The first step hasn't started yet.
        steps.Stop();
        ShowRest();
        Finish();
    }

    private void Finish()
    {
        isFinished = true;
        earlyPress.Begin();
    }

    public sealed override void OnCancel()
    {
        if (!isFinished) SkipToEnd();
        else if (!earlyPress.IsActive) OnClosed();
    }
}
