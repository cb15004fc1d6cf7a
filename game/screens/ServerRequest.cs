namespace FumbleStar;

/// <summary>
/// Sends a screen's request to the server, and waits until the user's data shows the result. Ignores further requests meanwhile. A panel
/// appears if the answer takes longer than a moment. A message appears if the server refuses or doesn't answer.
/// </summary>
internal sealed class ServerRequest(Component owner)
{
    private const float PanelDelay = 0.6f, Timeout = 8; // seconds until the waiting panel appears; seconds until the request has failed

    // Seconds after a success in which further requests are ignored, as the user may have pressed the button twice.
    private const float AnswerTime = 0.4f;

    private const float UpdateDelay = 0.5f; // seconds to wait for the user's new data after the server has answered

    private static ModalPanel? failureMessage; // the last message about a failed request

    private Routine? waiting;
    private bool isSending;
    private double readyTime; // real time from which the next request can be sent

    /// <summary>After a failed request: true if the server has answered, but has changed nothing.</summary>
    public bool Refused { get; private set; }

    public bool Pending => isSending || owner.Clock.RealTime < readyTime;

    /// <summary>Sends a request, unless the last one is pending. For requests that cost money, call Pay instead.</summary>
    /// <param name="isDone">Returns true if the user's data shows the wanted result.</param>
    /// <param name="then">Called on success.</param>
    /// <param name="onFailed">Called if the request has failed.</param>
    /// <returns>True if the request was sent.</returns>
    public bool Send(Action request, Func<bool> isDone, Action? then = null, Action? onFailed = null)
    {
        if (Pending || !owner.ActiveAndEnabled) return false; // a screen that is closing sends nothing
        isSending = true;
        var before = owner.World.Web.LatestPost;
        request();
        var post = owner.World.Web.LatestPost;
        owner.RestartRoutine(ref waiting, Await(post == before ? null : post, isDone, then, onFailed));
        return true;
    }

    private IEnumerator<Wait> Await(WebCall? post, Func<bool> isDone, Action? then, Action? onFailed)
    {
        var (startTime, isPanelShown) = (owner.Clock.RealTime, false);
        var end = startTime + Timeout;
        Refused = false;
        try
        {
            while (!isDone() && owner.Clock.RealTime < end)
            {
                if (post is { Done: true })
                {
                    (Refused, end) = (post.Error is null, Math.Min(end, owner.Clock.RealTime + UpdateDelay));
                    post = null;
                }
                if (!isPanelShown && owner.Clock.RealTime - startTime > PanelDelay)
                {
                    isPanelShown = true;
                    WaitingPanelController.instance?.StartWaiting(block: true);
                }
                yield return Wait.NextFrame;
            }
        }
        finally
        {
            if (isPanelShown) WaitingPanelController.instance?.StopWaiting();
            isSending = false;
        }
        if (isDone())
        {
            readyTime = owner.Clock.RealTime + AnswerTime; // ignores a second press of the button that has sent this request
            then?.Invoke();
            yield break;
        }
        post?.CancelUnsent(); // cancels the request, so that the user doesn't pay after a message has said that it failed
        onFailed?.Invoke();
        if (Refused) ShowFailure("THE SERVER SAYS NO", "Nothing has changed,\nand nothing was paid.", "OH WELL");
        else ShowFailure("NO ANSWER", "The server doesn't answer.\nPlease try again in a moment.", "OK");
    }

    /// <summary>Shows a message, unless one is still open.</summary>
    private static void ShowFailure(string title, string text, string buttonText)
    {
        if (failureMessage.OrNull() is { Panel.IsClosing: false }) return;
        failureMessage = ModalPanel.Ask(title, text).Cancel(text: buttonText);
    }
}
