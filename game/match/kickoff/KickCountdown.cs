namespace FumbleStar;

/// <summary>
/// Limits the time that a user has to aim a kick-off. After some seconds, a countdown appears. When it reaches 0, the missing taps are made
/// automatically.
/// </summary>
public sealed class KickCountdown(KickMeter meter)
{
    public enum CountDownMethod
    {
        /// <summary>One countdown for both taps, the one for the angle and the one for the power.</summary>
        Single = 0,

        /// <summary>Each tap has its own countdown.</summary>
        Double = 1,
    }

    /// <summary>Longest time between the two automatic taps, in seconds.</summary>
    private const float LongestTapDelay = 0.5f;

    /// <summary>Seconds after which the commentator remarks on a user who hasn't kicked yet.</summary>
    private const float RemarkTime = 3.5f;

    public CountDownMethod method;

    private float waitedTime, countdownLeft;
    private int shownNumber;

    private static LevelSettings Settings => LevelController.instance!.levelSetting;

    public void Begin()
    {
        waitedTime = 0;
        Restart();
    }

    private void Restart() => (countdownLeft, shownNumber) = (Settings.kickOffTimeoutCountdown, 0);

    /// <summary>
    /// Hides the countdown after a tap. With <see cref="CountDownMethod.Double"/>, another countdown begins for the next tap.
    /// </summary>
    public void OnTapped()
    {
        Show(0);
        if (method == CountDownMethod.Double) Restart();
    }

    /// <param name="seconds">Game time since the last frame, for the wait before the countdown.</param>
    /// <param name="realSeconds">Real seconds since the last frame, for the countdown.</param>
    public void Step(float seconds, float realSeconds)
    {
        if (!meter.setAngle && !meter.setPower || countdownLeft <= 0) return;
        var before = waitedTime;
        waitedTime += seconds;
        if (before < RemarkTime && waitedTime >= RemarkTime) CommentaryController.instance?.ChargingPunt();
        if (waitedTime <= Settings.kickOffTimeout) return;
        countdownLeft -= realSeconds;
        if (countdownLeft > 0) Show((int)MathF.Ceiling(countdownLeft));
        else if (method == CountDownMethod.Double) meter.SetValue();
        else meter.StartRoutine(TapForBoth());
    }

    private IEnumerator<Wait> TapForBoth()
    {
        if (meter.setAngle)
        {
            meter.SetValue();
            yield return Wait.Seconds(meter.World.GameRandom.Range(0, LongestTapDelay));
        }
        if (meter.setPower) meter.SetValue();
    }

    private void Show(int number)
    {
        if (number == shownNumber) return;
        shownNumber = number;
        meter.view?.ShowCountdown(number);
        if (number > 0) SoundController.instance?.PlayFromCollection("countdown");
    }
}
