namespace FumbleStar;

/// <summary>Does not let anybody wait for ever with a kick-off: after a while it counts down, then it taps.</summary>
public sealed class KickCountdown(KickMeter meter)
{
    public enum CountDownMethod
    {
        /// <summary>One countdown for both taps.</summary>
        Single = 0,

        /// <summary>Each tap has its own.</summary>
        Double = 1,
    }

    /// <summary>Longest time between the two taps that one countdown brings, in seconds.</summary>
    private const float LongestPause = 0.5f;

    /// <summary>Seconds after which the announcer has a word for somebody who still thinks about the kick.</summary>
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

    /// <summary>Somebody has tapped.</summary>
    public void Tapped()
    {
        Show(0);
        if (method == CountDownMethod.Double) Restart();
    }

    /// <param name="seconds">Of the match; so long everybody may wait.</param>
    /// <param name="realSeconds">Of the clock on the wall, by which it counts.</param>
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
