namespace FumbleStar;

/// <summary>Limits the time for a kick-off. After a while it counts down, and then it taps for the user.</summary>
public sealed class KickCountdown(KickMeter meter)
{
    public enum CountDownMethod
    {
        /// <summary>One countdown for both taps.</summary>
        Single = 0,

        /// <summary>Each tap has its own countdown.</summary>
        Double = 1,
    }

    /// <summary>Longest time between the two automatic taps, in seconds.</summary>
    private const float LongestPause = 0.5f;

    /// <summary>Seconds after which the commentator remarks on a user who hasn't kicked yet.</summary>
    private const float LongThought = 3.5f;

    public CountDownMethod method;

    private float waited, left;
    private int shown;

    private static LevelSettings Settings => LevelController.instance!.levelSetting;

    public void Begin()
    {
        waited = 0;
        Restart();
    }

    private void Restart() => (left, shown) = (Settings.kickOffTimeoutCountdown, 0);

    /// <summary>Called after each tap.</summary>
    public void Tapped()
    {
        Show(0);
        if (method == CountDownMethod.Double) Restart();
    }

    /// <param name="seconds">Seconds of the match, which count until the countdown begins.</param>
    /// <param name="realSeconds">Real seconds, which count during the countdown.</param>
    public void Step(float seconds, float realSeconds)
    {
        if (!meter.setAngle && !meter.setPower || left <= 0) return;
        var before = waited;
        waited += seconds;
        if (before < LongThought && waited >= LongThought) CommentaryController.instance?.ChargingPunt();
        if (waited <= Settings.kickOffTimeout) return;
        left -= realSeconds;
        if (left > 0) Show((int)MathF.Ceiling(left));
        else if (method == CountDownMethod.Double) meter.SetValue();
        else meter.StartRoutine(TapForBoth());
    }

    private IEnumerator<Wait> TapForBoth()
    {
        if (meter.setAngle)
        {
            meter.SetValue();
            yield return Wait.Seconds(meter.World.Chance.Range(0, LongestPause));
        }
        if (meter.setPower) meter.SetValue();
    }

    private void Show(int number)
    {
        if (number == shown) return;
        shown = number;
        meter.view?.ShowCountdown(number);
        if (number > 0) SoundController.instance?.PlayFromCollection("countdown");
    }
}
