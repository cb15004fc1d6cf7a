using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Reveals a result step by step. All steps follow one timeline, so that the user can skip to its end:
/// <code>timeline.Then(0.8f, done => total.Text = $"{pay * done:0}");</code>
/// </summary>
public sealed class RevealTimeline : Component
{
    private sealed record Step(float From, float Time, Action<float> Show);

    private readonly List<Step> steps = [];
    private float now, nextStart; // real seconds since the timeline began: the current time, and the start of the next step
    private bool skipping;

    /// <summary>Adds a step that starts when the last step added by Then is over.</summary>
    /// <param name="show">Called with the progress of the step, from 0 to 1. The first call comes at once, with 0.</param>
    public RevealTimeline Then(float seconds, Action<float> show)
    {
        With(seconds, show);
        nextStart = steps[^1].From + seconds;
        return this;
    }

    /// <summary>Adds a step that runs at the same time as the step added after it.</summary>
    public RevealTimeline With(float seconds, Action<float> show)
    {
        nextStart = MathF.Max(nextStart, now);
        steps.Add(new Step(nextStart, seconds, show));
        show(0);
        return this;
    }

    /// <summary>
    /// Plays a sound at this point of the timeline. Silent while the user skips to the end, as all sounds would play at once.
    /// </summary>
    public RevealTimeline Sound(string name) => With(0, done =>
    {
        if (done > 0 && !skipping) AudioManager.instance?.PlayFromCollection(name);
    });

    public void SkipToEnd()
    {
        (now, skipping) = (steps.Select(static step => step.From + step.Time).Append(now).Max(), true);
        OnFrame();
        skipping = false;
    }

    protected override void OnFrame()
    {
        now += Clock.RealDelta;
        foreach (var step in steps.Where(step => step.From <= now).ToArray())
        {
            var done = step.Time > 0 ? MathF.Min(1, (now - step.From) / step.Time) : 1;
            if (done >= 1) steps.Remove(step);
            step.Show(done);
        }
    }
}
