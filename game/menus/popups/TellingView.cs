namespace FumbleStar;

/// <summary>
/// A popup that tells bit by bit what has happened, and what it has brought. Whoever presses early sees the end first, however he hammers: only his
/// next press takes it.
/// </summary>
public abstract class TellingView : PopupView
{
    private Routine? telling;
    private bool told; // to its end
    private OnePress press = null!; // that was meant for what came before the end

    public override int Priority => 3;

    /// <summary>An early press only hurries it.</summary>
    internal override void Arrive() { }

    /// <summary>One thing after another.</summary>
    protected abstract IEnumerator<Wait> Tell();

    /// <summary>At once, whatever <see cref="Tell"/> hasn't told yet.</summary>
    protected abstract void TellRest();

    /// <summary>It has been seen, and closes.</summary>
    protected abstract void Take();

    protected override void OnStart()
    {
        press = new OnePress(this) { BetweenBlows = 0.15f }; // he pays nothing here, and may be in a hurry
        telling = StartRoutine(TellToTheEnd());
    }

    private IEnumerator<Wait> TellToTheEnd()
    {
        for (var story = Tell(); story.MoveNext();) yield return story.Current;
        End();
    }

    /// <summary>What was more urgent has broken it off. What is left to tell is there when that has gone.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (telling is { Done: true } && !told) TellAll();
    }

    private void TellAll()
    {
        if (telling is null) return; // Nobody has seen anything yet.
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
