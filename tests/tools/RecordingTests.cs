/*
 * Tests the decoding of sound files, the mixer that renders them and the recorder that writes the
 * mix to a WAV file. A buffer holds two floats for each frame, one for each channel, at 44,100
 * frames a second; so an index or size is twice the number of frames. Rendering that waits for
 * decoding gives the same samples each time, which the exact comparisons need.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Text.Json;
using Engine;

namespace Tests;

/// <summary>Sounds loaded from files, and sound recorded to files.</summary>
public sealed class RecordingTests : IDisposable
{
    /// <summary>
    /// xUnit creates and disposes an instance for each test, so no two tests share a folder.
    /// </summary>
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("sounds/effects/sounds")]
    [InlineData("sounds/voices/voices")]
    [InlineData("sounds/music/music")]
    public void Every_listed_sound_file_exists(string list)
    {
        using var entries = JsonDocument.Parse(Resources.Text(list)!);
        foreach (var entry in entries.RootElement.EnumerateArray())
        {
            var name = entry.GetProperty("name").GetString()!;
            var clips = Resources.Sounds(name);
            // LoopEnd counts frames, so it is divided by 44,100 to compare it with the length in
            // seconds.
            Assert.True(clips.Count > 0 && clips.All(clip => clip.Length > 0 && clip.LoopEnd / 44100f <= clip.Length), name);
        }
    }

    [Fact]
    public void Looped_music_repeats_exactly_from_its_first_sample()
    {
        var clip = Resources.Sound("MatchTwoMinuteDrill")!;
        var frames = clip.LoopEnd;
        Assert.Equal((float)frames / 44100, clip.Length);

        var mixer = new Mixer();
        mixer.Play(clip, mixer.Music, loop: true);
        var sound = new float[2 * (frames + 10000)];
        mixer.Render(sound, waitForDecoding: true);
        // Silence would repeat exactly too, so the sound must be audible before the passes are
        // compared.
        Assert.True(sound.Max(Math.Abs) > 0.2f);
        for (var i = 2 * 1000; i < 2 * 10000; i++) Assert.Equal(sound[i], sound[i + 2 * frames]);
    }

    [Fact]
    public void Streamed_music_loops_exactly_to_any_sample()
    {
        const int start = 1_000_003, end = 1_100_001; // not at the beginning of a packet in the file
        var clip = new SoundClip("sounds/music/MatchTwoMinuteDrill.ogg") { LoopStart = start, LoopEnd = end };
        var mixer = new Mixer();
        mixer.Play(clip, mixer.Music, volume: 0.5f, loop: true);
        // Reaches 50,000 frames beyond the second end of the loop. The loop has 1,100,001 -
        // 1,000,003 = 99,998 frames, so each sample from its start on must return 199,996 places
        // later.
        var sound = new float[2 * (2 * end - start + 50_000)];
        mixer.Render(sound, waitForDecoding: true);
        for (var i = 2 * start; i < sound.Length - 2 * (end - start); i++) Assert.Equal(sound[i], sound[i + 2 * (end - start)]);
    }

    [Fact]
    public void Live_playback_does_not_wait_for_decoding_and_still_plays_the_whole_clip()
    {
        var mixer = new Mixer();
        var clip = new SoundClip("sounds/effects/match/SFXPunting.ogg", new SoundCache(1 << 20));
        // The live run comes first, while the clip's own new cache can hold nothing decoded by
        // another run.
        var live = Hear(waitForDecoding: false);
        var exact = Hear(waitForDecoding: true);
        // Ensures that most of the clip was heard, as two empty lists would be equal too.
        Assert.InRange(exact.Count / 2, clip.Length * 44100 * 0.8f, float.MaxValue);
        Assert.Equal(exact, live);

        // On a busy machine, live playback may fall silent at any sample and continue from there.
        List<float> Hear(bool waitForDecoding)
        {
            var playing = mixer.Play(clip, mixer.Effects, volume: 0.5f); // too quiet for the limiter, which would change the samples
            var heard = new List<float>();
            var sound = new float[512];
            for (var began = Stopwatch.StartNew(); playing.IsAlive && began.Elapsed.TotalSeconds < 60;)
            {
                mixer.Render(sound, waitForDecoding);
                // Drops blocks of 256 silent frames, so waiting for the decoder doesn't count as a
                // difference.
                if (Array.Exists(sound, static sample => sample != 0)) heard.AddRange(sound);
            }
            return heard;
        }
    }

    [Fact]
    public void Decoded_clips_share_a_cache_of_limited_size_and_play_on_after_they_are_dropped()
    {
        var memory = new SoundCache(1 << 20);
        var mixer = new Mixer();
        var first = new SoundClip("sounds/effects/crowd/cheers_1.ogg", memory);
        // Played before the others are loaded, which compete for the same 1,048,576 bytes. It must
        // still sound afterwards, even if its data had to leave the cache.
        mixer.Play(first, mixer.Effects);
        foreach (var name in new[] { "cheers_2", "cheers_3", "cheers_4", "applause_1" })
        {
            new SoundClip($"sounds/effects/crowd/{name}.ogg", memory).Load();
            Assert.InRange(memory.BytesHeld, 1, 1 << 20);
        }
        var sound = new float[2 * 44100];
        mixer.Render(sound, waitForDecoding: true);
        Assert.Contains(sound, sample => Math.Abs(sample) > 0.1f);
    }

    [Fact]
    public void Sounds_prepared_for_a_match_stay_cached_when_long_sounds_are_loaded()
    {
        Resources.PrepareSounds("match");
        // Loaded after the preparation, when they could push the short sounds out of the cache.
        foreach (var name in new[] { "ambience", "StingerKickoff", "StingerVictory" }) Resources.Sound(name)!.Load();
        Assert.All(Resources.Sounds("ballBounce"), static clip => Assert.True(clip.IsLoaded));
    }

    [Fact]
    public void A_broken_or_missing_sound_file_is_silent_and_logged()
    {
        var errors = EngineLog.ErrorCount;
        var mixer = new Mixer();
        Assert.False(mixer.Play(new SoundClip("sounds/music/music.json"), mixer.Effects).IsAlive);
        Assert.Null(Resources.Sound("noSuchSound"));
        Assert.Empty(Resources.Sounds("noSuchSound"));
        // The counter is static, so only its growth is checked: two errors for the three failed
        // calls together.
        Assert.Equal(errors + 2, EngineLog.ErrorCount);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(int.MaxValue)]
    [InlineData(1L << 40)]
    public void A_sound_file_with_a_damaged_length_is_logged_once_and_throws_nothing(long length)
    {
        var ogg = File.ReadAllBytes(Path.Combine(Resources.ContentFolder, "sounds/effects/match/SFXPunting.ogg"));
        // An Ogg page starts with OggS, and its 64-bit granule position follows at byte 6. In the
        // last page this gives the length of the stream, so the sound data itself stays as it was.
        BinaryPrimitives.WriteInt64LittleEndian(ogg.AsSpan(ogg.AsSpan().LastIndexOf("OggS"u8) + 6), length);
        var file = folder.File("damaged.ogg");
        File.WriteAllBytes(file, ogg);
        using var log = new LogListener();
        var mixer = new Mixer();
        mixer.Play(new SoundClip(file, new SoundCache(1 << 20)), mixer.Effects);
        mixer.Render(new float[2000], waitForDecoding: true);
        Assert.Contains(file, Assert.Single(log.Lines));
    }

    [Fact]
    public void The_same_frames_record_the_same_file_which_is_valid_at_any_moment()
    {
        var file = folder.File("recordings/match.wav");
        Assert.Equal(Record(), Record());

        byte[] Record()
        {
            var mixer = new Mixer();
            using (var recorder = new WavRecorder(file, mixer))
            {
                for (var frame = 0; frame < 150; frame++)
                {
                    if (frame % 20 == 0) mixer.Play(Resource("bodyImpact", frame / 20), mixer.Effects, pitch: 1.05f);
                    recorder.Advance(1 / 60.0);
                }
                // The file as a crash would leave it now.
                using var growing = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                var unfinished = new byte[growing.Length];
                growing.ReadExactly(unfinished);
                // The length in the header must already cover two of the 2.5 seconds, but no more
                // bytes than follow the 44 of the header.
                Assert.InRange(DataLength(unfinished), 2 * 44100 * 4, unfinished.Length - 44);
            }
            var bytes = File.ReadAllBytes(file);
            // 150 frames at 60 a second are 2.5 seconds, or 110,250 audio frames of 4 bytes.
            Assert.Equal(110250 * 4, DataLength(bytes));
            Assert.Equal(bytes.Length - 44, DataLength(bytes));
            return bytes;
        }

        static SoundClip Resource(string name, int variant) => Resources.Sounds(name)[variant % 4];
        // In a WAV header of 44 bytes, the size of the sound data is at byte 40.
        static int DataLength(byte[] wav) => BinaryPrimitives.ReadInt32LittleEndian(wav.AsSpan(40));
    }
}
