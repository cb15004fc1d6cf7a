namespace FumbleStar;

/// <remarks>Decides when the announcer speaks, and picks the recordings.</remarks>
public sealed partial class CommentaryController
{
    /// <summary>
    /// A comment that the announcer says now, or as soon as the announcer is free. Its recordings are picked when the speech begins. If the
    /// announcer isn't free by the real time Until, the comment is dropped.
    /// </summary>
    private sealed record Sentence(Occasion Occasion, Func<SoundClip?[]> Words, float Pause, double Until);

    private Sentence? waiting;

    /// <summary>Occasion of the current or last sentence.</summary>
    private Occasion? lastOccasion;

    /// <summary>
    /// Says one of the lines for an occasion. If the announcer is busy, the line waits for a short time and is then dropped.
    /// </summary>
    private void Say(string occasion) => Say(occasion, occasion);

    /// <param name="list">Name of the recordings from which one is picked.</param>
    private void Say(string occasion, string list) => Say(occasion, () => [LineFor(list)]);

    /// <summary>Says a line with the name of a player: "Flattened", "by", "Waffle".</summary>
    private void SayWithPlayer(string occasion, string list, string joiningWords, Player? player) =>
        Say(occasion, () => [LineFor(list), World.CosmeticRandom.Pick(Resources.Sounds(joiningWords)), GetPlayerClip(player)]);

    /// <param name="pause">Real seconds of silence between two recordings.</param>
    private void Say(string name, Func<SoundClip?[]> words, float pause = 0)
    {
        if (!commentaryEnabled) return;
        var occasion = Occasion.Of(name);
        var sentence = new Sentence(occasion, words, pause, Clock.RealTime + occasion.MaxWait);
        if (HasTimeFor(occasion)) Speak(sentence);
        else if (occasion.MaxWait > 0 && !(waiting?.Occasion.MinSilence < occasion.MinSilence)) waiting = sentence;
    }

    private void SayWaiting()
    {
        if (waiting is not { } sentence) return;
        if (HasTimeFor(sentence.Occasion)) Speak(sentence);
        else if (Clock.RealTime > sentence.Until) waiting = null;
    }

    private bool HasTimeFor(Occasion occasion)
    {
        if (Clock.Paused) return false; // only a sentence that has begun is finished during a pause
        if (allowGlobalInterruption) return true;
        if (!announcer.IsSpeaking) return announcer.SilentSeconds >= occasion.MinSilence;
        return lastOccasion is null || occasion.CanInterrupt(lastOccasion);
    }

    private void Speak(Sentence sentence)
    {
        (waiting, lastOccasion) = (null, sentence.Occasion);
        announcer.Say(sentence.Words(), sentence.Pause);
    }

    private SoundClip? LineFor(string list) => Choose(Resources.Sounds(list));

    /// <summary>Chooses one of the lines that are true in this match.</summary>
    private SoundClip? Choose(IEnumerable<SoundClip> lines) => lineChooser.Choose([.. lines.Where(IsTrue)], clipSelectionMethod);

    /// <summary>Returns a recording of the surname. It can have several, in different moods: WAFFLE, WAFFLE_2.</summary>
    private SoundClip? GetPlayerClip(Player? player)
    {
        if (player is null || SceneSound.ActiveLesson is not null) return null;
        var nameClips = Resources.Sounds("playerAudioClips").Where(clip => IsNameClip(clip.Name, player.SecondName)).ToList();
        return nameClips.Count == 0 ? null : World.CosmeticRandom.Pick(nameClips);
    }

    private static bool IsNameClip(string clip, string name) =>
        clip.StartsWith(name, StringComparison.OrdinalIgnoreCase) && (clip.Length == name.Length || clip[name.Length] == '_');
}
