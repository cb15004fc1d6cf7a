using Engine;

namespace Tests;

/// <summary>Sounds that belong to objects of a world.</summary>
public sealed class AudioSourceTests : IDisposable
{
    private readonly World world = new();
    private readonly AudioSource source;

    public AudioSourceTests()
    {
        source = new SceneObject("Radio").AddComponent<AudioSource>();
        source.Clip = Clip(1);
    }

    public void Dispose() => world.Dispose();

    private static SoundClip Clip(int seconds) => new("clip", 44100, new float[44100 * seconds]);

    private void Pass(int frames)
    {
        for (var i = 0; i < frames; i++) world.Frame(0.1);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1.4f)]
    public void A_clip_lasts_its_real_seconds_even_if_nobody_hears_it(float timeScale)
    {
        world.Clock.SetScale(TimeReason.Pace, timeScale);
        source.Play();
        Pass(8);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.8f, source.Time, 0.001f);
        Pass(3);
        Assert.False(source.IsPlaying);
        Assert.Equal(source.Clip!.Length, source.Time);
    }

    [Fact]
    public void Play_goes_on_after_a_pause_but_begins_anew_with_another_clip()
    {
        source.Play();
        Pass(4);
        source.Pause();
        Assert.False(source.IsPlaying);
        Pass(4);
        source.Play();
        Assert.Equal(0.4f, source.Time, 0.001f);

        source.Pause();
        source.Clip = Clip(2);
        source.Play();
        Assert.True(source.IsPlaying);
        Assert.Equal(0, source.Time);
    }

    [Fact]
    public void A_source_that_is_switched_off_falls_silent_and_stays_so()
    {
        source.Clip = new SoundClip("steady", 44100, Enumerable.Repeat(0.5f, 44100).ToArray());
        source.Play();
        source.PlayOneShot(source.Clip);
        Assert.NotEqual(0, Heard());

        source.Object.SetActive(false);
        Heard();
        Assert.Equal(0, Heard());
        source.Play();
        source.PlayOneShot(source.Clip);
        Assert.Equal(0, Heard());
        Assert.False(source.IsPlaying);

        float Heard()
        {
            var sound = new float[1000];
            world.Mixer.Render(sound);
            return sound[^1];
        }
    }
}
