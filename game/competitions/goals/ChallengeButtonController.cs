namespace FumbleStar;

/// <summary>What stands on the way to the challenges: how many are done, and in turn how much time is left.</summary>
public sealed class ChallengeButtonController : Component
{
    private const int CountShown = 10, TimeShown = 5; // seconds

    public Label label = null!;

    protected override void OnEnable() => StartRoutine(Tell());

    private IEnumerator<Wait> Tell()
    {
        while (true)
        {
            var words = (int)Clock.RealTime % (CountShown + TimeShown) < CountShown ? ChallengesController.Progress : ChallengesController.TimeLeft;
            label.Text = words.InTwoLines();
            yield return Wait.RealSeconds(1);
        }
    }
}
