namespace FumbleStar;

/// <summary>Text on the button that leads to the challenges: the number of goals reached and the time left, in turn.</summary>
public sealed class ChallengeButtonController : Component
{
    private const int CountShown = 10, TimeShown = 5; // seconds for which the number of goals and the time left are shown

    public Label label = null!;

    protected override void OnEnable() => StartRoutine(UpdateText());

    private IEnumerator<Wait> UpdateText()
    {
        while (true)
        {
            var showsCount = (int)Clock.RealTime % (CountShown + TimeShown) < CountShown;
            var words = showsCount ? ChallengesController.Progress : ChallengesController.TimeLeft;
            label.Text = words.InTwoLines();
            yield return Wait.RealSeconds(1);
        }
    }
}
