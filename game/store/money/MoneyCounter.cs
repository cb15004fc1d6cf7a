using System.Globalization;
using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Counter for cash or coins at the top of the menu. Animates its changes, and the money that flies to it or to a purchase.
/// </summary>
internal sealed class MoneyCounter
{
    // Seconds in which the balance counts up: StepTime for each flying icon, but at least ShortestCount and at most LongestCount. Counting
    // down takes ShortestCount.
    private const float StepTime = 0.1f, ShortestCount = 0.6f, LongestCount = 1.5f;

    private const int FewestIcons = 4; // least number of icons that fly for a payment
    private const int Notes = 4;       // number of pitches in which each counting sound is recorded

    private readonly int step, mostIcons;
    private readonly string sound;
    private readonly CountedNumber balance;
    private readonly Label change;
    private readonly Animator changeAnimator;
    private readonly MagneticParticleController iconMagnet;
    private int notesPlayed; // sounds played since the balance began to count

    /// <param name="bar">Must contain a box with the given name, and in that box the texts "amount" and "change".</param>
    /// <param name="step">Amount of money that each flying icon stands for.</param>
    /// <param name="mostIcons">Largest number of icons that fly for one change of the balance.</param>
    /// <param name="sound">Name of the sound that plays while the balance counts. Its pitch rises in four steps, then starts again.</param>
    public MoneyCounter(DrawnPart bar, string name, int step, int mostIcons, string sound)
    {
        (this.step, this.mostIcons, this.sound) = (step, mostIcons, sound);
        var (amount, changeBox) = (bar[name].Text("amount"), bar[name]["change"]);
        amount.Text = "";
        (change, changeAnimator) = (changeBox.Text(), changeBox.Object.GetOrAddAnimator("balance-change"));
        balance = amount.Object.AddComponent<CountedNumber>(static number =>
        {
            (number.Sound, number.Pace) = ("", Curve.Linear);
            (number.Written, number.Counted) = (Abbreviate, static amount => amount.ToAbbreviatedString(10_000));
        });
        var iconLayer = Widgets.Layer(bar.Box, "Shower");
        iconLayer.CatchesPointers = false;
        iconMagnet = iconLayer.Object.AddComponent<MagneticParticleController>(magnet =>
        {
            magnet.particlePrefab = layer => Widgets.Icon(layer, $"icon-{name}", 48).Pinned(Anchors.Center).Object;
            (magnet.defaultOrigin, magnet.defaultDestination) = (changeBox.Box, amount.Transform);
            magnet.defaultSpawnDelay = 0.04f;
        });
    }

    public int Balance => balance.Value;
    public bool Counting => balance.IsCounting;

    /// <summary>True if the counter shows this amount.</summary>
    public bool IsShowing(int amount) => balance.IsShowing(amount);

    /// <summary>True if this amount is higher than the one on display.</summary>
    public bool IsBelow(int amount) => balance.HasValue && amount > Balance;

    /// <param name="from">Element from which the money flies; null for the label that shows the change.</param>
    public void Show(int amount, Transform? from)
    {
        notesPlayed = 0;
        var difference = amount - Balance;
        if (balance.HasValue && difference != 0)
        {
            change.Text = FormattableString.Invariant($"{difference:+#,0;-#,0}");
            changeAnimator.SetTrigger("Show");
            if (difference > 0) iconMagnet.StartBurst(from, null, Math.Clamp(difference / step, 1, mostIcons), -1);
            balance.CountTime = Math.Clamp(StepTime * (difference / step), ShortestCount, LongestCount);
        }
        balance.Value = amount;
    }

    public void FlyMoneyTo(Transform thing, int price) =>
        iconMagnet.StartBurst(balance.Transform, thing, Math.Clamp(price / step, FewestIcons, mostIcons), -1);

    public void PlayNextNote() => AudioManager.instance?.PlayNote(sound, notesPlayed++ % Notes);

    /// <summary>Writes numbers of up to four digits in full, such as "9,999", and longer ones as "12 K".</summary>
    private static string Abbreviate(int amount)
    {
        var full = amount.ToString("n0", CultureInfo.InvariantCulture);
        return full.Length > 5 ? AbbrevationUtility.AbbreviateNumber(amount) : full;
    }
}
