using System.Globalization;
using Orvane.Audio;

namespace FumbleStar;

/// <summary>Cash or coins at the top of the menu: how much there is, which counts on when it changes, and what flies there, or away to what is bought.</summary>
internal sealed class MoneyCounter
{
    // It counts in steps, each of this many seconds, but not shorter and not longer than that in all.
    private const float StepTime = 0.1f, ShortestCount = 0.6f, LongestCount = 1.5f;

    private const int LeastPaid = 4; // pieces that fly to a thing, however cheap
    private const int Notes = 4;     // recorded for each, from the lowest

    private readonly int step, most;
    private readonly string sound;
    private readonly CountedNumber balance;
    private readonly Label change;
    private readonly Animator note; // on which the change stands
    private readonly MagneticParticleController shower;
    private int heard; // steps of this count

    /// <param name="bar">With an "amount" and a "change" in a box of the name.</param>
    /// <param name="step">For each so much something flies, up to so many pieces.</param>
    /// <param name="sound">Rises while it counts.</param>
    public MoneyCounter(Drawn bar, string name, int step, int most, string sound)
    {
        (this.step, this.most, this.sound) = (step, most, sound);
        var (amount, said) = (bar[name].Text("amount"), bar[name]["change"]);
        amount.Text = "";
        (change, note) = (said.Text(), said.Object.MovesLike("balance-change"));
        balance = amount.Object.AddComponent<CountedNumber>(static number =>
            (number.Sound, number.Written, number.Counted, number.Pace) = ("", Short, static amount => amount.ToAbbreviatedString(10_000), Curve.Line));
        var sky = Widgets.Layer(bar.Box, "Shower");
        sky.CatchesPointers = false;
        shower = sky.Object.AddComponent<MagneticParticleController>(magnet => (magnet.particlePrefab, magnet.defaultOrigin, magnet.defaultDestination, magnet.defaultSpawnDelay) =
            (layer => Widgets.Icon(layer, $"icon-{name}", 48).Pinned(Anchors.Center).Object, said.Box, amount.Transform, 0.04f));
    }

    public int Balance => balance.Value;
    public bool Counting => balance.Counting;

    /// <summary>Whether this is what people read there.</summary>
    public bool Reads(int amount) => balance.Reads(amount);

    /// <summary>Whether that is more than people have seen there.</summary>
    public bool GrowsTo(int amount) => balance.Shown && amount > Balance;

    /// <param name="from">The thing that has brought it; null for none that is in sight.</param>
    public void Show(int amount, Transform? from)
    {
        heard = 0;
        var more = amount - Balance;
        if (balance.Shown && more != 0)
        {
            change.Text = FormattableString.Invariant($"{more:+#,0;-#,0}");
            note.SetTrigger("Show");
            if (more > 0) shower.StartBurst(from, null, Math.Clamp(more / step, 1, most), -1);
            balance.CountTime = Math.Clamp(StepTime * (more / step), ShortestCount, LongestCount);
        }
        balance.Value = amount;
    }

    public void FlyTo(Transform thing, int price) => shower.StartBurst(balance.Transform, thing, Math.Clamp(price / step, LeastPaid, most), -1);

    public void Sing() => AudioManager.instance?.PlayNote(sound, heard++ % Notes);

    /// <summary>In full as long as there is room: "9,999", then "12 K".</summary>
    private static string Short(int amount)
    {
        var full = amount.ToString("n0", CultureInfo.InvariantCulture);
        return full.Length > 5 ? AbbrevationUtility.AbbreviateNumber(amount) : full;
    }
}
