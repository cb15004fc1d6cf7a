using Orvane.Audio;

namespace FumbleStar;

/// <summary>Animates the auctioneer at the draft's desk, and writes his speech bubble.</summary>
internal sealed class Auctioneer : InterfaceComponent
{
    /// <summary>Volume of the music during the draft, so that the words can be understood.</summary>
    private const float MusicVolume = 0.65f;

    private DrawnPart page = null!;
    private Animator figure = null!, bubble = null!;
    private Routine? speaking;

    /// <param name="page">Must have the auctioneer as "announcer", and the speech bubble as "speech".</param>
    public static Auctioneer AddTo(DrawnPart page)
    {
        page.Show("speech", false);
        if (ItemCollection.Instance.Players.ByShortCode("humphreyhush") is { } chairman)
            page["announcer"].SetPortrait("Head", chairman, ItemCollection.Instance.OfflineTeams[0].CopyWithItems());
        return page["announcer"].Object.AddComponent<Auctioneer>(made =>
        {
            (made.page, made.figure) = (page, page["announcer"].Object.GetOrAddAnimator("speaker"));
            made.bubble = page["speech"].Object.GetOrAddAnimator("speech-bubble");
            made.figure.SetTrigger("Quiet");
            made.Object.AddComponent<MusicDucking>(static ducking => ducking.Volume = MusicVolume);
        });
    }

    public bool IsSpeaking => speaking is { Done: false };

    /// <summary>Shows words for some real seconds, or longer if the text is long.</summary>
    /// <param name="line">Occasion of the recorded line that the auctioneer says, such as "draftTaken". Null for a general remark.</param>
    public void Speak(string words, float seconds, string? line = null)
    {
        if (line is null) AudioManager.instance?.PlayFromCollection("draftSpeaks");
        else AudioManager.instance?.Say(line);
        RestartRoutine(ref speaking, ShowWords(words, seconds));
    }

    /// <summary>Says a recorded line for an occasion, such as "draftHurry", and shows its text.</summary>
    public void SayLine(string occasion)
    {
        if (AudioManager.instance?.Say(occasion) is { } line)
            RestartRoutine(ref speaking, ShowWords(line.Text.ToUpperInvariant(), line.Length));
    }

    private IEnumerator<Wait> ShowWords(string words, float seconds)
    {
        page.Show("speech");
        page.Text("speech-text").Text = words;
        bubble.SetTrigger("Show");
        figure.SetTrigger("Talk");
        yield return Wait.RealSeconds(MathF.Max(seconds, ReadingTime.Of(words)));
        bubble.SetTrigger("Hide");
        figure.SetTrigger("Quiet");
    }
}
