using Desktop;
using Engine;

namespace Tests;

public sealed class LoudnessTests
{
    /// <summary>Reference levels of loudness meters: a 997 Hz tone, and a low tone that sounds quieter.</summary>
    [Theory]
    [InlineData(997, -20)]
    [InlineData(40, -26.3)]
    public void Loudness_is_weighted_by_how_well_people_hear_a_frequency(double frequency, double loudness)
    {
        var meter = new LoudnessMeter();
        meter.AddSamples(Tone(frequency, seconds: 5));
        meter.AddSamples(new float[2 * Mixer.SampleRate * 3]); // silence doesn't change the loudness
        Assert.Equal(loudness, meter.IntegratedLoudness, 0.2);
        Assert.Equal(0.1f, meter.Peak, 0.001f);
        Assert.Equal(3, meter.LongestBelow(-45), 0.2);
    }

    /// <summary>Stereo sine tone, 20 dB below full scale.</summary>
    private static float[] Tone(double frequency, int seconds)
    {
        var sound = new float[2 * Mixer.SampleRate * seconds];
        for (var i = 0; i < sound.Length; i++) sound[i] = 0.1f * (float)Math.Sin(2 * Math.PI * frequency * (i / 2) / Mixer.SampleRate);
        return sound;
    }
}
