namespace FumbleStar;

/// <summary>
/// Counts the user's progress with the goals of a challenge during a match, and shows it in a banner. Changes only copies of the goals, as
/// the server counts the progress itself.
/// </summary>
public sealed class GoalController : Component
{
    public int ProgressDifferenceForPopup = 5; // percentage points; smaller progress shows a banner only if it begins or completes a goal

    public List<UserGoal> matchGoals = [];
    public AchievementPopup achievementPopup = null!;

    private GameplayController match = null!;
    private readonly Dictionary<UserGoal, int> startValues = []; // value of each challenge goal when the match began

    protected override void OnStart()
    {
        if (LevelController.instance is not { } running) return;
        match = running;
        Subscribe(match.OnGoalConditionChanged, LevelController_GoalConditionChanged);
        Subscribe(GameplayController.OnGameRestarted, BeginNewMatch);
    }

    /// <summary>Removes the copies of the goals when a rematch begins. They are copied again with the server's latest values.</summary>
    private void BeginNewMatch()
    {
        if (match.gameState != GameState.ready) return; // The event is also raised before the kick-off after a score.
        matchGoals.Clear();
        startValues.Clear();
        achievementPopup.Clear();
    }

    /// <summary>Copies the user's goals at the first event of the match, as the user may not be signed in before.</summary>
    private void CopyGoals()
    {
        if (startValues.Count > 0 || !CurrentGame.CountsForServer) return;
        foreach (var goal in CurrentUser.Instance.user?.Goals ?? [])
        {
            if (goal.Reached) continue;
            var copy = JsonRecords.Read<UserGoal>(JsonRecords.Write(goal))!;
            copy.goal = goal.goal;
            matchGoals.Add(copy);
            startValues[copy] = copy.CurrentValue;
        }
    }

    /// <param name="value">Total of the statistic for the user's team, so far in this match.</param>
    public void LevelController_GoalConditionChanged(Goal.Condition condition, int value)
    {
        CopyGoals();
        foreach (var goal in matchGoals.Where(goal => goal.Condition == condition && goal.Progress < 100))
        {
            var reached = startValues[goal] + value;
            goal.CurrentValue = reached;
            goal.PreviousProgress = Math.Clamp(goal.Progress, 0, 100);
            goal.Progress = goal.TargetValue > 0 ? Math.Clamp((reached - goal.StartValue) * 100 / goal.TargetValue, 0, 100) : 0;
            var grown = goal.Progress - goal.PreviousProgress;
            var worthTelling = grown > ProgressDifferenceForPopup || grown > 0 && (goal.PreviousProgress == 0 || goal.Progress == 100);
            if (worthTelling && goal.goal is { Display: (int)Goal.GoalDisplay.AllProgress }) achievementPopup.AddPopup(goal);
        }
    }
}
