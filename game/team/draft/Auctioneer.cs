using Orvane.Audio;

namespace FumbleStar;

/// <summary>Animates the auctioneer at the draft's desk, and writes his speech bubble.</summary>
internal sealed class Auctioneer : InterfaceComponent
{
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
        });
    }

    public void Speak(string words, float seconds) => RestartRoutine(ref speaking, Say(words, seconds));

    private IEnumerator<Wait> Say(string words, float seconds)
    {
        page.Show("speech");
        page.Text("speech-text").Text = words;
        bubble.SetTrigger("Show");
        figure.SetTrigger("Talk");
        AudioManager.instance?.PlayFromCollection("auctioneer");
        yield return Wait.RealSeconds(seconds);
        bubble.SetTrigger("Hide");
        figure.SetTrigger("Quiet");
    }
}
