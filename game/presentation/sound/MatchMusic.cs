namespace FumbleStar;

/// <summary>
/// Music of a match: random pieces, never the same twice in a row, with a drum interlude between them. Softer during speech, or if a
/// touchdown is near; silent during a fanfare, and louder after the match.
/// </summary>
public sealed class MatchMusic : Component
{
    /// <summary>Longest time for which a piece is played, in real seconds. In every piece, a musical phrase ends at this time.</summary>
    private const float MaxPieceTime = 40;

    /// <summary>Volumes during speech and after the match, and how much the volume falls and rises per real second.</summary>
    private const float VolumeBelowVoice = 0.55f, VolumeAfterMatch = 1.5f, FadeOutSpeed = 4, FadeInSpeed = 1;

    public IReadOnlyList<SoundClip> music = Resources.Sounds("matchMusic");
    public SoundClip? interlude = Resources.Sound("MatchInterlude"), opening = Resources.Sound("StingerKickoff");

    /// <summary>How many times a piece is played in a row. After MaxPieceTime, the next piece follows in any case.</summary>
    public int numberOfLoops = 1;

    /// <summary>Index of the current piece.</summary>
    public int musicClipIndex { get; private set; }

    private AudioSource musicSource = null!;

    protected override void OnWake()
    {
        musicSource = Object.AddComponent<AudioSource>(source => (source.Group, source.Priority) = (World.Mixer.Music, 1));
    }

    protected override void OnStart()
    {
        if (music.Count > 0 && SceneSound.ActiveLesson is null) StartRoutine(UpdateMusicTrack());
    }

    protected override void OnFrame() =>
        musicSource.Volume = Math.Clamp(
            TargetVolume, musicSource.Volume - FadeOutSpeed * Clock.RealDelta, musicSource.Volume + FadeInSpeed * Clock.RealDelta);

    private float TargetVolume =>
        SoundController.instance is { PlaysFanfare: true } ? 0
        : World.Mixer.IsAudible(World.Mixer.Commentary) ? VolumeBelowVoice
        : CurrentGame.instance is { MatchEnded: true } ? VolumeAfterMatch
        : float.Lerp(1, VolumeBelowVoice, CrowdController.instance?.Tension ?? 0);

    private IEnumerator<Wait> UpdateMusicTrack()
    {
        if (opening is not null) yield return Play(opening, opening.Length, loop: false);
        musicClipIndex = World.CosmeticRandom.Range(0, music.Count);
        while (true)
        {
            var piece = music[musicClipIndex];
            yield return Play(piece, Math.Clamp(piece.Length * numberOfLoops, 0, MaxPieceTime), loop: true);
            if (music.Count > 1) musicClipIndex = (musicClipIndex + World.CosmeticRandom.Range(1, music.Count)) % music.Count;
            if (interlude is not null) yield return Play(interlude, interlude.Length, loop: false);
        }
    }

    /// <summary>Plays a clip for some real seconds. Pauses and slow motion don't affect it.</summary>
    private Wait Play(SoundClip clip, float seconds, bool loop)
    {
        (musicSource.Clip, musicSource.Loop) = (clip, loop);
        musicSource.Play();
        return Wait.RealSeconds(seconds);
    }
}
