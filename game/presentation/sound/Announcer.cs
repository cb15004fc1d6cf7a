namespace FumbleStar;

/// <summary>The announcer in the stadium. Says one sentence at a time, joined from recordings; a new one interrupts the old one.</summary>
public sealed class Announcer : Component
{
    private AudioSource source = null!;
    private Routine? speechRoutine;
    private double lastWordTime = double.NegativeInfinity;

    public bool IsSpeaking => speechRoutine is { Done: false };

    /// <summary>Real seconds since the announcer's last word; 0 during speech, infinite before the first word.</summary>
    public double SilentSeconds => IsSpeaking ? 0 : Clock.RealTime - lastWordTime;

    protected override void OnWake() =>
        source = Object.AddComponent<AudioSource>(source => (source.Group, source.Priority) = (World.Mixer.Commentary, 2));

    /// <param name="parts">Recordings to play one after another. Null entries are skipped.</param>
    /// <param name="pause">Real seconds between two parts.</param>
    public void Say(SoundClip?[] parts, float pause = 0) => RestartRoutine(ref speechRoutine, Speak(parts, pause));

    /// <summary>Stops at once, even in the middle of a word.</summary>
    public void StopSpeaking()
    {
        speechRoutine?.Stop();
        source.Stop();
    }

    private IEnumerator<Wait> Speak(SoundClip?[] parts, float pause)
    {
        source.Stop();
        SoundClip[] recordings = [.. parts.OfType<SoundClip>()];
        // Decodes all parts at once: in the last frame before a part begins, there may not be enough time left.
        if (World.Mixer.HasOutput) Array.ForEach(recordings, static part => part.Load());
        var (sound, length) = (default(PlayingSound), 0f);
        foreach (var part in recordings)
        {
            // Each part is started in the last frame of the one before, with a delay. So there is no gap at low frame rates.
            while (sound.IsAlive && length - sound.Time > Clock.RealDelta) yield return Wait.EndOfFrame;
            var delay = length == 0 ? 0 : pause + (sound.IsAlive ? length - sound.Time : 0);
            (sound, length) = (source.PlayOneShot(part, delay: delay), part.Length);
        }
        while (sound.IsAlive) yield return Wait.EndOfFrame;
        lastWordTime = Clock.RealTime;
    }
}
