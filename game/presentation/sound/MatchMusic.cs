namespace FumbleStar;

/// <summary>The band plays one piece after another, never the same twice in a row, with the drum line between them.</summary>
public sealed class MatchMusic : Component
{
    /// <summary>Real seconds after which another piece begins. Each has the end of a phrase there.</summary>
    private const float LongestTime = 40;

    public IReadOnlyList<SoundClip> music = Resources.Sounds("matchMusic");
    public SoundClip? interlude = Resources.Sound("MatchInterlude");

    /// <summary>How often a piece that is shorter is heard.</summary>
    public int numberOfLoops = 1;

    /// <summary>The present piece.</summary>
    public int musicClipIndex { get; private set; }

    private AudioSource musicSource = null!;

    protected override void OnWake()
    {
        musicSource = Object.AddComponent<AudioSource>(source => (source.Group, source.Priority) = (World.Mixer.Music, 1));
    }

    protected override void OnStart()
    {
        if (music.Count > 0 && SceneSound.Lesson is null) StartRoutine(UpdateMusicTrack());
    }

    private IEnumerator<Wait> UpdateMusicTrack()
    {
        musicClipIndex = World.ShowChance.Range(0, music.Count);
        while (true)
        {
            var piece = music[musicClipIndex];
            yield return Play(piece, Math.Clamp(piece.Length * numberOfLoops, 0, LongestTime), loop: true);
            if (music.Count > 1) musicClipIndex = (musicClipIndex + World.ShowChance.Range(1, music.Count)) % music.Count;
            if (interlude is not null) yield return Play(interlude, interlude.Length, loop: false);
        }
    }

    /// <summary>Pauses and slow motion change nothing about it.</summary>
    private Wait Play(SoundClip clip, float seconds, bool loop)
    {
        (musicSource.Clip, musicSource.Loop) = (clip, loop);
        musicSource.Play();
        return Wait.RealSeconds(seconds);
    }
}
