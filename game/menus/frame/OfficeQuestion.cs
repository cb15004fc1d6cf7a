namespace FumbleStar;

/// <summary>
/// Something that a screen asks of the office, and goes on with once it is so. It is asked once, however often somebody presses; who waits
/// longer than a moment sees so. Whoever is refused or gets no answer is told, and nobody waits for ever, also not for a screen that has gone.
/// </summary>
internal sealed class OfficeQuestion(Component owner)
{
    private const float Moment = 0.6f, Patience = 8; // seconds
    private const float Doubt = 0.5f; // after an answer that changes nothing, for one that does

    private static ModalPanel? reply; // the last one that told somebody that nothing came of it

    private readonly OnePress press = new(owner);
    private Routine? waiting;
    private bool asking;

    /// <summary>The office has heard the last question, and changed nothing.</summary>
    public bool Refused { get; private set; }

    public bool Pending => asking || press.Lasts;

    /// <param name="answered">Looks at what is known of the user.</param>
    /// <param name="then">When it is so.</param>
    /// <param name="otherwise">When nothing has come of it.</param>
    public void Ask(Action question, Func<bool> answered, Action? then = null, Action? otherwise = null)
    {
        if (Pending || !owner.ActiveAndEnabled) return; // Whoever leaves a screen in the moment of a press pays nothing there any more.
        asking = true;
        press.Begin();
        var before = owner.World.Web.LatestPost;
        question();
        var post = owner.World.Web.LatestPost;
        owner.RestartRoutine(ref waiting, Await(post == before ? null : post, answered, then, otherwise));
    }

    private IEnumerator<Wait> Await(WebCall? post, Func<bool> answered, Action? then, Action? otherwise)
    {
        var (begun, told) = (owner.Clock.RealTime, false);
        var end = begun + Patience;
        Refused = false;
        try
        {
            while (!answered() && owner.Clock.RealTime < end)
            {
                if (post is { Done: true })
                {
                    (Refused, end) = (post.Error is null, Math.Min(end, owner.Clock.RealTime + Doubt));
                    post = null;
                }
                if (!told && owner.Clock.RealTime - begun > Moment)
                {
                    told = true;
                    WaitingPanelController.instance?.StartWaiting(block: true);
                }
                yield return Wait.NextFrame;
            }
        }
        finally
        {
            if (told) WaitingPanelController.instance?.StopWaiting();
            asking = false;
        }
        if (answered())
        {
            press.Begin(); // one that meets the answer was meant for this question
            then?.Invoke();
            yield break;
        }
        post?.TakeBack(); // Who is told that nothing came of it must not find it paid later.
        otherwise?.Invoke();
        if (Refused) Tell("THE OFFICE SAYS NO", "Nothing has changed,\nand nothing was paid.", "OH WELL");
        else Tell("NO ANSWER", "The league's office is out for lunch.\nPlease try again in a moment.", "OK");
    }

    /// <summary>Once, to whoever has asked for several things in a hurry.</summary>
    private static void Tell(string title, string words, string answer)
    {
        if (reply.OrNull() is not { Panel.Leaving: false }) reply = ModalPanel.Ask(title, words).Cancel(text: answer);
    }
}
