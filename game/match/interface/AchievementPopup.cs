namespace FumbleStar;

/// <summary>
/// Banner over the running match that shows the user's progress with a challenge's goal. Several goals are shown one after another, and
/// only during play.
/// </summary>
public sealed class AchievementPopup : InterfaceComponent
{
    public float PopupDisplayTime = 4; // real seconds for which the progress with one goal is shown

    // Real seconds. FillDelay: until the progress bar starts to fill. BurstTime: from the completion of a goal to the confetti.
    private const float FillDelay = 0.4f, PauseBetween = 1, BurstTime = 0.26f;
    private const float Top = 184;      // distance of the banner from the upper edge of the screen
    private const float BallTop = 0.5f; // the banner mustn't cover the ball up to this height above its middle, in world units

    private readonly List<UserGoal> popupQueue = [];

    /// <summary>Number of the challenge's goals whose progress waits to be shown.</summary>
    public int Waiting => popupQueue.Count;

    private DrawnPart banner = null!;
    private Animator animator = null!;
    private Routine? showing;

    public static AchievementPopup Create(Transform canvas)
    {
        var place = Widgets.Layer(canvas, "Goals");
        place.CatchesPointers = false;
        return place.Object.AddComponent<AchievementPopup>(popup =>
        {
            popup.banner = Widgets.DrawnPart(place.Transform, "achievement-match/goal-progress");
            popup.banner.Object.GetOrAddComponent<CanvasGroup>().Pinned(Anchors.Top, 0, Top);
            popup.animator = popup.banner.Object.GetOrAddAnimator("banner");
            popup.banner.Object.SetActive(false);
        });
    }

    /// <summary>Queues a goal for the banner. A goal that is queued already is shown only once, with its latest progress.</summary>
    public void AddPopup(UserGoal goal)
    {
        if (!popupQueue.Contains(goal)) popupQueue.Add(goal);
        StartUnlessRunning(ref showing, ShowAll());
    }

    /// <summary>Removes all goals from the queue, because another match begins.</summary>
    public void Clear() => popupQueue.Clear();

    /// <summary>True while play is stopped. The banner would hide other displays then.</summary>
    private static bool IsBusy => LevelController.instance is { gameState: not GameState.playing };

    private bool HidesBall => LevelController.instance is { ball: { } ball, cameraFollow.cam: { } eye }
        && banner.Box.Covers(eye.WorldToScreen(ball.rb.Transform.Position + new Vector3(0, BallTop, 0)));

    private IEnumerator<Wait> ShowAll()
    {
        while (popupQueue.Count > 0)
        {
            // The banner waits while the ball flies after a kick, as it would hide the ball.
            yield return Wait.For(static () => !IsBusy && LevelController.instance?.ball is not { inKick: true });
            if (popupQueue.Count == 0) break;
            var goal = popupQueue[0];
            popupQueue.RemoveAt(0);
            var (from, to) = (goal.PreviousProgress, goal.Progress);
            Write(goal, from);
            banner.Object.SetActive(true);
            animator.SetTrigger("Show");
            SoundController.instance?.AchievementPopup();
            yield return Wait.RealSeconds(FillDelay);
            if (from != to)
            {
                SoundController.instance?.AchievementProgress();
                World.Tweens.Value(this, from, to, PopupDisplayTime / 2, percent => banner.Bar("progress").FillAmount = percent / 100)
                    .OnRealTime();
            }
            var end = Clock.RealTime + PopupDisplayTime - FillDelay;
            yield return Wait.For(() => Clock.RealTime >= end || IsBusy || to < 100 && HidesBall);
            animator.SetTrigger(to < 100 ? "Hide" : "Pop");
            if (to < 100) SoundController.instance?.PopupDisappear();
            else
            {
                SoundController.instance?.AchievementComplete();
                yield return Wait.RealSeconds(BurstTime);
                ConfettiBurst.Create(banner.Box);
            }
            yield return Wait.RealSeconds(PauseBetween);
        }
        banner.Object.SetActive(false);
    }

    private void Write(UserGoal goal, int percent)
    {
        banner.Picture("sign").Sprite = Widgets.Sprite(GoalTexts.IconOf(goal.Condition));
        banner.Text("goal-text").Text = GoalTexts.Describe(goal).ToUpperInvariant();
        banner.Text("count").Text = $"{Math.Min(goal.CurrentValue - goal.StartValue, goal.TargetValue)}/{goal.TargetValue}";
        banner.Bar("progress").FillAmount = percent / 100f;
    }
}
