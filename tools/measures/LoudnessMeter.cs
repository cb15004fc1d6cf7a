namespace Tools;

/// <summary>
/// Measures the perceived loudness of a stereo sound by ITU-R BS.1770: bass counts less, treble counts more, and pauses are left out. The
/// unit is LUFS: the loudest possible noise is near 0, speech on television near −23.
/// </summary>
public sealed class LoudnessMeter
{
    public const float Silence = -70;

    /// <summary>Samples per channel in a tenth of a second, the smallest measured block.</summary>
    private const int Tenth = Mixer.SampleRate / 10;

    private readonly EarFilter left = new(), right = new();
    private readonly List<double> powers = [];
    private double power;
    private int frames;

    public float Peak { get; private set; }

    public float Seconds => powers.Count / 10f;

    /// <param name="sound">Samples of the left and the right channel in turn.</param>
    public void AddSamples(ReadOnlySpan<float> sound)
    {
        for (var i = 0; i + 1 < sound.Length; i += 2)
        {
            Peak = Math.Max(Peak, Math.Max(Math.Abs(sound[i]), Math.Abs(sound[i + 1])));
            var (l, r) = (left.Process(sound[i]), right.Process(sound[i + 1]));
            power += l * l + r * r;
            if (++frames < Tenth) continue;
            powers.Add(power / Tenth);
            (power, frames) = (0, 0);
        }
    }

    /// <summary>Loudness in LUFS of a part of the sound. Its start and length are in seconds.</summary>
    public float LoudnessOf(float from, float seconds)
    {
        var first = Math.Clamp((int)(from * 10), 0, powers.Count);
        var count = Math.Min((int)MathF.Round(seconds * 10), powers.Count - first);
        return count <= 0 ? Silence : Loudness(powers.GetRange(first, count).Average());
    }

    /// <summary>Loudness of the whole sound in LUFS. Blocks far below the mean are left out as pauses.</summary>
    public float IntegratedLoudness
    {
        get
        {
            var blocks = Enumerable.Range(0, Math.Max(0, powers.Count - 3)).Select(first => powers.GetRange(first, 4).Average())
                .Where(block => Loudness(block) > Silence).ToList();
            if (blocks.Count == 0) return Silence;
            var gate = blocks.Average() / 10;
            return Loudness(blocks.Where(block => block > gate).Average());
        }
    }

    /// <summary>Length in seconds of the longest part that is quieter than the given loudness throughout.</summary>
    public float LongestBelow(float loudness)
    {
        var (longest, run) = (0, 0);
        foreach (var power in powers)
        {
            run = Loudness(power) < loudness ? run + 1 : 0;
            longest = Math.Max(longest, run);
        }
        return longest / 10f;
    }

    private static float Loudness(double power) => (float)Math.Max(Silence, -0.691 + 10 * Math.Log10(power));

    /// <summary>Filters one channel by the frequency response of human hearing (K-weighting), in two second-order filters.</summary>
    private sealed class EarFilter
    {
        private Filter head = Filter.HighShelf(1681.97, 4, 0.7072), ear = Filter.HighPass(38.14, 0.5003);

        public double Process(double sample) => ear.Process(head.Process(sample));
    }

    private struct Filter
    {
        private double b0, b1, b2, a1, a2;
        private double x1, x2, y1, y2;

        public static Filter HighShelf(double frequency, double decibels, double q)
        {
            var (k, high) = (Math.Tan(Math.PI * frequency / Mixer.SampleRate), Math.Pow(10, decibels / 20));
            var (middle, whole) = (Math.Sqrt(high), 1 + k / q + k * k);
            return new Filter
            {
                b0 = (high + middle * k / q + k * k) / whole, b1 = 2 * (k * k - high) / whole, b2 = (high - middle * k / q + k * k) / whole,
                a1 = 2 * (k * k - 1) / whole, a2 = (1 - k / q + k * k) / whole,
            };
        }

        public static Filter HighPass(double frequency, double q)
        {
            var k = Math.Tan(Math.PI * frequency / Mixer.SampleRate);
            var whole = 1 + k / q + k * k;
            return new Filter { b0 = 1, b1 = -2, b2 = 1, a1 = 2 * (k * k - 1) / whole, a2 = (1 - k / q + k * k) / whole };
        }

        public double Process(double x)
        {
            var y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
