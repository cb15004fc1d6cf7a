using Engine;

namespace Tests;

/// <summary>What comes out of the mixer, sample by sample.</summary>
public sealed class MixerTests
{
    private readonly Mixer mixer = new();

    private static float[] Tone(double hertz, int sampleRate, int frames) =>
        [.. Enumerable.Range(0, frames).Select(i => (float)(0.5 * Math.Sin(2 * Math.PI * hertz * i / sampleRate)))];

    /// <summary>A clip that holds one value, on which every jump of the volume shows.</summary>
    private static SoundClip Steady(float value = 0.5f, int frames = 44100) =>
        new("steady", 44100, Enumerable.Repeat(value, frames).ToArray());

    /// <summary>Returns the left channel of so many samples, mixed in blocks as long as a frame of the game.</summary>
    private float[] Listen(int frames)
    {
        var sound = new float[2 * frames];
        for (var at = 0; at < sound.Length; at += 2 * 735)
            mixer.Render(sound.AsSpan(at, Math.Min(2 * 735, sound.Length - at)), waitForDecoding: true);
        return [.. sound.Where((_, i) => i % 2 == 0)];
    }

    private static float LargestJump(float[] sound) => Enumerable.Range(1, sound.Length - 1).Max(i => Math.Abs(sound[i] - sound[i - 1]));

    [Theory]
    [InlineData(44100, 1f)]
    [InlineData(44100, 1.1f)]
    [InlineData(44100, 0.5f)]
    [InlineData(22050, 1f)]
    [InlineData(48000, 2f)]
    public void A_tone_has_the_right_frequency_and_length_at_any_pitch_and_sample_rate(int sampleRate, float pitch)
    {
        mixer.Play(new SoundClip("tone", sampleRate, Tone(440, sampleRate, sampleRate / 2)), mixer.Effects, pitch: pitch);
        var sound = Listen(60000);

        var length = Array.FindLastIndex(sound, sample => Math.Abs(sample) > 0.001f) + 1;
        Assert.Equal(22050 / pitch, length, 110f);
        var error = Enumerable.Range(10, length - 120).Max(i => Math.Abs(sound[i] - 0.5 * Math.Sin(2 * Math.PI * 440 * pitch * i / 44100)));
        Assert.True(error < 0.002, $"The wave is off by {error}.");
    }

    [Fact]
    public void A_loop_closes_without_a_gap()
    {
        var random = new Random(1);
        var wave = Enumerable.Range(0, 5000).Select(_ => random.Next(-16384, 16384) / 32768f).ToArray();
        mixer.Play(new SoundClip("noise", 44100, wave) { LoopStart = 1000, LoopEnd = 4001 }, mixer.Music, loop: true);
        var sound = Listen(20000);
        for (var i = 1000; i < sound.Length; i++) Assert.Equal(wave[i < 4001 ? i : 1000 + (i - 1000) % 3001], sound[i], 1e-6f);
    }

    [Fact]
    public void A_loop_closes_without_a_gap_at_another_pitch()
    {
        mixer.Play(new SoundClip("tone", 44100, Tone(441, 44100, 1000)), mixer.Music, pitch: 1.07f, loop: true);
        var sound = Listen(20000);
        for (var i = 1000; i < sound.Length; i++) Assert.Equal(0.5 * Math.Sin(2 * Math.PI * 441 * 1.07f * i / 44100), sound[i], 0.002);
    }

    [Fact]
    public void A_paused_sound_goes_on_where_it_was()
    {
        var ramp = Enumerable.Range(0, 30000).Select(i => i / 32768f).ToArray();
        var playing = mixer.Play(new SoundClip("ramp", 44100, ramp), mixer.Effects);
        Listen(10000);
        playing.Pause();
        Listen(256);
        var paused = playing.Time;
        Assert.All(Listen(20000), sample => Assert.Equal(0, sample));
        Assert.True(playing.IsAlive && playing.IsPaused);
        Assert.Equal(paused, playing.Time);

        playing.Resume();
        Assert.Equal(paused * 44100 / 32768 + 300 / 32768f, Listen(301)[^1], 1e-4f);
        Listen(20000);
        Assert.False(playing.IsAlive);
    }

    /// <summary>
    /// The game pauses the mixer while its window is minimised. The window may be restored before the sound has faded out.
    /// </summary>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(1)]
    public void A_paused_mixer_fades_out_and_back_in_without_a_click_and_resumes_its_sounds(float pausedSeconds)
    {
        var playing = mixer.Play(Steady(frames: 5 * 44100), mixer.Music);
        Listen(5000);
        mixer.Paused = true;
        var sound = Listen((int)(pausedSeconds * 44100));
        var time = playing.Time;
        mixer.Paused = false;
        sound = [.. sound, .. Listen(20000)];
        Assert.True(LargestJump(sound) < 0.001f);
        Assert.Equal(pausedSeconds > 0.5f, sound.Contains(0));
        Assert.Equal(0.5f, sound[^1], 1e-4f);
        Assert.InRange(time, 0, 0.4f); // halted during the pause
        Assert.Equal(20000 / 44100f, playing.Time - time, 0.01f);
    }

    public static TheoryData<string, Action<Mixer, PlayingSound>> Changes => new()
    {
        { "stopped", (_, playing) => playing.Stop() },
        { "paused", (_, playing) => playing.Pause() },
        { "turned down", (_, playing) => playing.SetVolume(0) },
        { "turned down with its group", (mixer, _) => mixer.SetParameter("EffectsVolume", -80) },
        { "turned down with everything", (mixer, _) => mixer.SetParameter("MasterVolume", -80) },
        { "sent away", (mixer, _) => { for (var i = 0; i < Mixer.MostSounds; i++) mixer.Play(Steady(0), mixer.Effects, volume: 2); } },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void A_sound_does_not_click_when_it_is_stopped_paused_or_turned_down(string change, Action<Mixer, PlayingSound> apply)
    {
        var playing = mixer.Play(Steady(), mixer.Effects, loop: true);
        Assert.True(LargestJump(Listen(2000)) < 0.005f, "It clicks when it begins.");
        apply(mixer, playing);
        var sound = Listen(2000);
        Assert.True(LargestJump(sound) < 0.005f, $"It clicks when it is {change}.");
        Assert.Equal(0, sound[^1]);
    }

    [Fact]
    public void A_sound_starts_at_full_volume_and_fades_out_over_the_given_time()
    {
        var playing = mixer.Play(Steady(), mixer.Effects, volume: 0.8f);
        Assert.Equal(0.4f, Listen(1)[0], 1e-4f);
        playing.Stop(fadeSeconds: 0.1f);
        Assert.False(playing.IsAlive);
        var sound = Listen(5000);
        Assert.Equal(0.2f, sound[2205], 0.01f);
        Assert.Equal(0, sound[4500], 1e-6f);
    }

    [Theory]
    [InlineData(0, 0, 0.5f)]
    [InlineData(-6.0206f, 0, 0.25f)]
    [InlineData(-6.0206f, -20, 0.025f)]
    [InlineData(0, -80, 0)]
    [InlineData(-80, 0, 0)]
    public void Volumes_of_mixer_groups_are_applied_in_decibels(float master, float music, float expected)
    {
        mixer.SetParameter("MasterVolume", master);
        mixer.SetParameter("MusicVolume", music);
        mixer.SetParameter("EffectsVolume", -80);
        mixer.Play(Steady(), mixer.Music);
        mixer.Play(Steady(), mixer.Effects);
        Assert.Equal(expected, Listen(1000)[^1], 1e-4f);
    }

    [Fact]
    public void A_full_mixer_drops_the_quietest_sound_of_the_lowest_priority()
    {
        var important = mixer.Play(Steady(), mixer.Music, volume: 0.01f, priority: 1);
        var loud = mixer.Play(Steady(), mixer.Effects, volume: 1);
        var quiet = mixer.Play(Steady(), mixer.Effects, volume: 0.1f);
        for (var i = 3; i < Mixer.MostSounds; i++) mixer.Play(Steady(), mixer.Effects, volume: 0.5f);
        Assert.True(important.IsAlive && loud.IsAlive && quiet.IsAlive);

        Assert.True(mixer.Play(Steady(), mixer.Effects).IsAlive);
        Assert.True(important.IsAlive && loud.IsAlive && !quiet.IsAlive);
        Assert.False(mixer.Play(Steady(), mixer.Effects, priority: -1).IsAlive);
    }

    [Fact]
    public void A_crowd_of_loud_sounds_does_not_clip()
    {
        for (var i = 0; i < 12; i++) mixer.Play(new SoundClip("tone", 44100, Tone(200 + 37 * i, 44100, 44100)), mixer.Effects, volume: 2);
        var sound = Listen(44100);
        Assert.InRange(sound.Max(Math.Abs), 0.8f, 0.89f); // 0.89 is −1 dB
    }

    [Fact]
    public void Mixing_allocates_no_memory()
    {
        var clip = new SoundClip("tone", 22050, Tone(440, 22050, 2000));
        var sound = new float[2 * 735];
        Mix(frames: 100);
        Assert.Equal(0, Garbage.Of(() => Mix(frames: 500)));

        void Mix(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                mixer.Play(clip, mixer.Effects, pitch: 0.9f).SetVolume(0.1f);
                mixer.Render(sound);
            }
        }
    }

    [Fact]
    public void The_game_may_start_sounds_while_another_thread_mixes()
    {
        var clip = new SoundClip("tone", 44100, Tone(440, 44100, 500));
        var playing = true;
        Exception? fault = null;
        var peak = 0f;
        var loudspeaker = new Thread(() =>
        {
            try
            {
                var sound = new float[2 * 300];
                while (Volatile.Read(ref playing))
                {
                    mixer.Render(sound);
                    peak = Math.Max(peak, sound.Max(Math.Abs));
                }
            }
            catch (Exception thrown) { fault = thrown; }
        });
        loudspeaker.Start();
        var sounds = new PlayingSound[200];
        for (var i = 0; i < 100_000 || i < 50_000_000 && loudspeaker.IsAlive && Volatile.Read(ref peak) == 0; i++)
        {
            ref var started = ref sounds[i % sounds.Length];
            started.Stop();
            started = mixer.Play(clip, mixer.Effects, volume: 0.01f, pitch: 0.5f + i % 7, loop: i % 3 == 0);
            if (i % 5 == 0) started.Pause();
        }
        foreach (var started in sounds) started.Stop();
        Volatile.Write(ref playing, false);
        loudspeaker.Join();

        Assert.Null(fault);
        Assert.InRange(peak, 0.001f, 0.5f);
        Listen(2000);
        Assert.All(Listen(1000), sample => Assert.Equal(0, sample));
    }
}
