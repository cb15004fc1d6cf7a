namespace FumbleStar;

/// <summary>
/// Something that a screen asks of the office, and goes on with once the answer is there. It is asked once, however often somebody presses;
/// who waits longer than a moment sees so, and nobody waits for ever.
/// </summary>
internal sealed class OfficeQuestion(Component owner)
{
    private const float Moment = 0.6f, Patience = 8; // seconds

    private Routine? waiting;

    public bool Pending { get; private set; }

    /// <param name="answered">Looks at what is known of the user.</param>
    public void Ask(Action question, Func<bool> answered, Action then)
    {
        if (Pending) return;
        Pending = true;
        question();
        owner.RestartRoutine(ref waiting, Await(answered, then));
    }

    private IEnumerator<Wait> Await(Func<bool> answered, Action then)
    {
        var begun = owner.Clock.RealTime;
        var told = false;
        while (!answered() && owner.Clock.RealTime - begun < Patience)
        {
            if (!told && owner.Clock.RealTime - begun > Moment)
            {
                told = true;
                WaitingPanelController.instance?.StartWaiting(block: true);
            }
            yield return Wait.NextFrame;
        }
        if (told) WaitingPanelController.instance?.StopWaiting();
        Pending = false;
        if (answered()) then();
        else ModalPanel.Ask("NO ANSWER", "The league's office is out for lunch.\nPlease try again in a moment.").Cancel(text: "OK");
    }
}
