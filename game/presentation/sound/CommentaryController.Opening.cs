namespace FumbleStar;

/// <remarks>The opening of a match: a welcome to the stadium, then what is at stake, the teams, the sponsor or a general line.</remarks>
public sealed partial class CommentaryController
{
    /// <summary>Chance to mention ordinary stakes, such as those of a normal league match, if the sponsor isn't thanked.</summary>
    private const float StakesChance = 0.5f;

    /// <summary>Chance to thank the sponsor before the first kick-off, unless the match has special stakes.</summary>
    private const float SponsorChance = 0.5f;

    /// <summary>Real seconds after the welcome in which the rest of the announcer's opening can begin. Later, it is dropped.</summary>
    private const float LongestOpening = 30;

    private Routine? opening;

    private void StartOpening()
    {
        if (stadiumAnnouncementOnStart) RestartRoutine(ref opening, IntroductionAnnouncement());
    }

    private IEnumerator<Wait> IntroductionAnnouncement()
    {
        if (MatchConfig.Stadium is not { } level) yield break;
        var welcomes = Resources.Sounds("stadiumAudioClips")
            .Where(clip => clip.Name.Contains(level.ShortCode, StringComparison.OrdinalIgnoreCase)).ToList();
        if (welcomes.Count == 0) yield break;
        Say("welcome", () => [Choose(welcomes)]);
        var latest = Clock.RealTime + LongestOpening;
        var begun = false;
        while (announcer.IsSpeaking || IsInPlay)
        {
            begun |= IsInPlay;
            yield return Wait.EndOfFrame;
        }
        if (Clock.RealTime < latest) Introduction(begun);
    }

    /// <param name="begun">
    /// True if play has already begun. Then the teams are not introduced. The sponsor is thanked, unless the match has special stakes.
    /// </param>
    public void Introduction(bool begun = false) => Say("opening", () => ChooseOpening(begun));

    private static bool IsInPlay => LevelController.instance is { gameState: GameState.playing };

    private SoundClip?[] ChooseOpening(bool begun)
    {
        var stakes = MatchStakes.Before(Type);
        if (stakes is not null && !MatchStakes.IsEveryday(stakes)) return [LineFor(stakes)];
        if (begun || World.CosmeticRandom.NextBool(SponsorChance)) return [LineFor("sponsorAudioClips")];
        if (stakes is not null && World.CosmeticRandom.NextBool(StakesChance)) return [LineFor(stakes)];
        var match = LevelController.instance;
        var teams = World.CosmeticRandom.NextBool(0.5f) ? TeamIntroduction(match?.team1, match?.team2) : null;
        return teams ?? [LineFor("introduction")];
    }

    /// <summary>
    /// Returns the recordings of a sentence such as "Today we have", "the Copper Foxes", "against", "the Midnight Owls". Null if the
    /// guests' name isn't recorded.
    /// </summary>
    private SoundClip?[]? TeamIntroduction(Team? home, Team? guests)
    {
        if (guests?.GetNameRecording("teamNames") is not { } last) return null;
        return home?.GetNameRecording("teamNamesThen") is { } first
            ? [LineFor("teamsMeet"), first, LineFor("versusClips"), last]
            : [LineFor("opponents"), last];
    }
}
