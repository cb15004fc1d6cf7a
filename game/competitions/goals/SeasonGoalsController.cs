namespace FumbleStar;

/// <summary>
/// The clipboard with the goals of the user's challenge. A badge appears if a goal was newly reached, or if the reward can be collected.
/// </summary>
internal sealed class SeasonGoalsController(DrawnPart clipboard)
{
    private const int Lines = 3;

    public void DrawUserGoals(UserGoal[] goals)
    {
        clipboard.Object.SetActive(goals.Length > 0);
        var done = goals.Count(static goal => goal.Reached);
        clipboard.Show("news", done > 0 && (done == goals.Length || done > LocalStore.Preferences.GetInt(ChallengesController.SeenKey)));
        clipboard.Show("collect", done == goals.Length);
        for (var i = 0; i < Lines; i++)
        {
            clipboard.Show($"goal-{i + 1}", i < goals.Length);
            if (i < goals.Length) new GoalView(clipboard[$"goal-{i + 1}"]).DrawGoal(goals[i]);
        }
    }
}

/// <summary>A goal on its line of the clipboard, with a tick when it is reached.</summary>
internal sealed class GoalView(DrawnPart line)
{
    private const float Room = 236, Height = 38, Top = 10; // width, height and upper edge of a goal's text, in pixels

    public void DrawGoal(UserGoal goal)
    {
        line.ReplaceContents(goal.Reached ? "main-league/goals/goal-1" : "main-league/goals/goal-2");
        var words = line.Text().Sized(Room, Height).Placed(line.Text().RectTransform.AnchoredX, Top);
        (words.Text, words.Wraps) = ((goal.goal?.Description ?? GoalTexts.Describe(goal)).ToUpperInvariant(), true);
        line.Picture("sign").Sprite = Widgets.Sprite(GoalTexts.IconOf(goal.Condition));
    }
}
