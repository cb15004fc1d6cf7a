namespace FumbleStar;

/// <summary>
/// Popup that shows step by step what has happened, and what the user has won. An early press skips to the end, and only the next one
/// closes the popup. Rapid presses count as one.
/// </summary>
public abstract class TellingView : PopupView
{
    private Routine? telling;
    private bool told; // everything has been shown
    private OnePress press = null!; // ignores rapid presses that began before the end

    public override int Priority => 3;

    /// <summary>Blocks nothing, as an early press only skips to the end.</summary>
    internal override void Arrive() { }

    /// <summary>Shows everything step by step.</summary>
    protected abstract IEnumerator<Wait> Tell();

    /// <summary>Shows at once what <see cref="Tell"/> hasn't shown yet.</summary>
    protected abstract void TellRest();

    /// <summary>Called when the user closes the popup.</summary>
    protected abstract void Take();

    protected override void OnStart()
    {
        press = new OnePress(this) { BetweenBlows = 0.15f }; // short, as a press can't pay for anything here
        telling = StartRoutine(TellToTheEnd());
    }

    private IEnumerator<Wait> TellToTheEnd()
    {
        for (var story = Tell(); story.MoveNext();) yield return story.Current;
        End();
    }

    /// <summary>Shows the rest at once, if a more urgent popup has interrupted the steps.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (telling is { Done: true } && !told) TellAll();
    }

    private void TellAll()
    {
        if (telling is null) return; // The first step hasn't started yet.
        telling.Stop();
        TellRest();
        End();
    }

    private void End()
    {
        told = true;
        press.Begin();
    }

    public sealed override void OnCancel()
    {
        if (!told) TellAll();
        else if (!press.Lasts) Take();
    }
}
