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

    private void RunFrames(int frames)
    {
        for (var i = 0; i < frames; i++) world.RunFrame(0.1);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    public void Variants_of_a_sound_never_repeat_at_once_and_are_all_used(int count)
    {
        var variants = Enumerable.Range(0, count).Select(static _ => Clip(1)).ToList();
        var picked = Enumerable.Range(0, 100).Select(_ => world.PickVariant([.. variants])).ToList();
        Assert.Equal(count, picked.Distinct().Count());
        Assert.Equal(count == 1, picked.Zip(picked.Skip(1)).Any(static pair => pair.First == pair.Second));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1.4f)]
    public void A_clip_plays_in_real_time_at_any_time_scale_and_without_a_sound_device(float timeScale)
    {
        world.Clock.SetScale(TimeReason.NormalSpeed, timeScale);
        source.Play();
        RunFrames(8);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.8f, source.Time, 0.001f);
        RunFrames(3);
        Assert.False(source.IsPlaying);
        Assert.Equal(source.Clip!.Length, source.Time);
    }

    [Fact]
    public void Play_resumes_after_a_pause_but_starts_another_clip_from_its_beginning()
    {
        source.Play();
        RunFrames(4);
        source.Pause();
        Assert.False(source.IsPlaying);
        RunFrames(4);
        source.Play();
        Assert.Equal(0.4f, source.Time, 0.001f);

        source.Pause();
        source.Clip = Clip(2);
        source.Play();
        Assert.True(source.IsPlaying);
        Assert.Equal(0, source.Time);
    }

    [Fact]
    public void An_inactive_source_fades_out_its_sounds_and_plays_no_new_ones()
    {
        source.Clip = new SoundClip("steady", 44100, Enumerable.Repeat(0.5f, 44100).ToArray());
        source.Play();
        source.PlayOneShot(source.Clip, 0.5f);
        Assert.Equal(0.75f, Heard(), 0.001f);

        source.Object.SetActive(false);
        Assert.False(source.IsPlaying);
        Assert.InRange(Heard(), 0.2f, 0.5f);
        Heard();
        Heard();
        Assert.Equal(0, Heard());
        source.Play();
        source.PlayOneShot(source.Clip);
        Assert.Equal(0, Heard());
        Assert.False(source.IsPlaying);

        // Returns the sample that is heard 0.1 seconds later.
        float Heard()
        {
            var sound = new float[2 * 4410];
            world.Mixer.Render(sound);
            return sound[^1];
        }
    }
}
