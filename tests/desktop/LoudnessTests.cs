using Desktop;
using Engine;

namespace Tests;

public sealed class LoudnessTests
{
    /// <summary>Levels by which meters of this kind are tested: a tone of 997 Hz, and one that people hear less of.</summary>
    [Theory]
    [InlineData(997, -20)]
    [InlineData(40, -26.3)]
    public void A_tone_is_as_loud_as_people_find_it(double frequency, double loudness)
    {
        var meter = new LoudnessMeter();
        meter.Hear(Tone(frequency, seconds: 5));
        meter.Hear(new float[2 * Mixer.SampleRate * 3]); // a pause changes nothing
        Assert.Equal(loudness, meter.Whole, 0.2);
        Assert.Equal(0.1f, meter.Peak, 0.001f);
        Assert.Equal(3, meter.LongestBelow(-45), 0.2);
    }

    /// <summary>20 decibels below the loudest, on both sides.</summary>
    private static float[] Tone(double frequency, int seconds)
    {
        var sound = new float[2 * Mixer.SampleRate * seconds];
        for (var i = 0; i < sound.Length; i++) sound[i] = 0.1f * (float)Math.Sin(2 * Math.PI * frequency * (i / 2) / Mixer.SampleRate);
        return sound;
    }
}
