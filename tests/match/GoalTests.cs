using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Banners that show the progress of goals during a match.</summary>
public sealed class GoalTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    private static UserGoal Touchdowns(
        int target, int reached = 0, int completed = 0, Goal.GoalDisplay display = Goal.GoalDisplay.AllProgress) => new()
    {
        GoalCondition = (int)Goal.Condition.Touchdowns, TargetValue = target, CurrentValue = reached,
        Progress = target > 0 ? reached * 100 / target : 0, Completed = completed, goal = new Goal { Display = (int)display },
    };

    /// <param name="counts">Numbers of touchdowns that the match reports one after the other.</param>
    /// <param name="shown">Numbers of touchdowns at which a banner appears.</param>
    [Theory]
    [InlineData(100, 0, new[] { 3, 7, 20 }, new[] { 3, 20 })] // a banner appears at the first progress, and after more than 5 %
    [InlineData(10, 8, new[] { 1, 2, 3 }, new[] { 1, 2 })] // progress of earlier matches counts, and no banner comes after 100 %
    [InlineData(100, 97, new[] { 3 }, new[] { 3 })] // completion shows a banner after any step
    [InlineData(0, 0, new[] { 1 }, new int[0])]
    public void A_banner_shows_the_first_progress_large_steps_and_completion(int target, int before, int[] counts, int[] shown)
    {
        var own = Touchdowns(target, before);
        CurrentUser.Instance.user = new User
        {
            Goals = [own, Touchdowns(target, before, completed: 1), Touchdowns(target, before, display: Goal.GoalDisplay.Menu)],
        };
        var popup = AchievementPopup.Create(Canvas.Create("HUD").Transform);
        var goals = new SceneObject("Goals").AddComponent<GoalController>(goals => goals.achievementPopup = popup);
        List<int> announced = [];
        foreach (var count in counts)
        {
            goals.LevelController_GoalConditionChanged(Goal.Condition.Tackles, count);
            Assert.Equal(0, popup.Waiting);
            goals.LevelController_GoalConditionChanged(Goal.Condition.Touchdowns, count);
            if (popup.Waiting > 0) announced.Add(count);
            for (var frame = 0; frame < 60 * 6; frame++) world.RunFrame(1 / 60.0);
        }
        Assert.Equal(shown, announced);
        Assert.Equal(before, own.CurrentValue); // the match counts on copies
    }
}
