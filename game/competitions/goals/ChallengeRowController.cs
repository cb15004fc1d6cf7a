using Orvane.Audio;

namespace FumbleStar;

/// <summary>A note with one goal and its progress. When the goal is reached, a tick is stamped on it.</summary>
public sealed class ChallengeRowController : Component
{
    private DrawnPart note = null!;
    private Animator moves = null!;

    public static ChallengeRowController AddTo(DrawnPart note) => note.Object.AddComponent<ChallengeRowController>(row => row.note = note);

    protected override void OnWake() => moves = note.Object.GetOrAddAnimator("goal-row");

    /// <param name="stampAfter">Seconds until a reached goal's tick is stamped; null shows it at once.</param>
    public void Draw(UserGoal userGoal, float? stampAfter)
    {
        var done = userGoal.Reached;
        var value = done ? userGoal.TargetValue : Math.Max(0, userGoal.CurrentValue - userGoal.StartValue);
        note.Picture("sign").Sprite = Widgets.Sprite(GoalTexts.IconOf(userGoal.Condition));
        note.Text("goal-text").Text = GoalTexts.Describe(userGoal).ToUpperInvariant();
        note.Text("count").Text = $"{value}/{userGoal.TargetValue}";
        note.Bar("progress").FillAmount = userGoal.TargetValue > 0 ? Math.Clamp(value / (float)userGoal.TargetValue, 0, 1) : done ? 1 : 0;
        note.Bar("progress").Sprite = Widgets.Sprite(done ? "slider-fill" : "progress-fill-gold");
        if (done && stampAfter is { } delay) StartRoutine(Stamp(delay));
        else moves.Play(done ? "Done" : "Open");
    }

    private IEnumerator<Wait> Stamp(float delay)
    {
        yield return Wait.RealSeconds(delay);
        moves.SetTrigger("Complete");
        AudioManager.instance?.PlayFromCollection("stamp");
    }

    /// <summary>Makes the goal's note pop, to point out that the goal isn't reached yet.</summary>
    public void Pop() => moves.SetTrigger("Pop");
}
