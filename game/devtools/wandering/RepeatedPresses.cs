namespace FumbleStar;

/// <summary>
/// Presses a control twice: as a double click, or again because nothing has happened, just before or after the server's answer.
/// </summary>
internal sealed class RepeatedPresses(SimulatedSession session)
{
    private enum PressTiming { AtOnce, DoubleClick, BeforeAnswer, AfterAnswer, Drums }

    private const double Frame = 1 / 30.0;
    private const double RequestWithin = 1; // seconds within which a press sends its request, if it has one

    private static readonly double[] serverDelays = [0.1, 0.3, 0.6, 2];

    private SeededRandom Random => session.Random;

    /// <param name="hand">Must be able to reach the control.</param>
    public void PressTwice(VirtualHand hand, Control control)
    {
        var pace = Random.Pick(Enum.GetValues<PressTiming>());
        session.LogAction($"twice, {pace}");
        switch (pace)
        {
            case PressTiming.AtOnce:
                hand.TryPress(control, held: 0, after: hand.IsPointer ? Frame : 0); // a mouse reports one click per frame, a keyboard all presses
                hand.PressAgain(held: 0);
                break;
            case PressTiming.DoubleClick:
                hand.TryPress(control, held: Frame, after: Random.Range(0.03f, 0.3f));
                hand.PressAgain();
                break;
            case PressTiming.Drums:
                hand.TryPress(control, held: Frame, after: Frame);
                for (var again = Random.Range(2, 8); again > 0; again--) hand.PressAgain();
                break;
            default:
                PressAroundAnswer(hand, control, answered: pace == PressTiming.AfterAnswer);
                break;
        }
    }

    private void PressAroundAnswer(VirtualHand hand, Control control, bool answered)
    {
        var usualLateness = session.Connection.Delay;
        if (usualLateness == 0) session.Connection.Delay = Random.Pick(serverDelays);
        var (place, requestBefore) = (session.Place, session.World.Web.LatestPost);
        hand.TryPress(control, held: Frame, after: 0);
        if (Wait(RequestWithin, () => session.World.Web.LatestPost != requestBefore))
        {
            var asked = session.World.Web.LatestPost!;
            if (answered) Wait(session.Connection.Delay + RequestWithin, () => asked.Done);
            else session.RunFor(session.Connection.Delay - Frame);
        }
        if (session.Place != place || session.World.Web.LatestPost == requestBefore || hand.TargetHasChanged(control)) session.OnPress(null); // the second press is meant for what is there by now
        hand.PressAgain();
        if (usualLateness == 0) session.Connection.Delay = 0;
    }

    /// <returns>False if the condition didn't become true in time.</returns>
    private bool Wait(double longest, Func<bool> isThere)
    {
        for (var end = session.Now + longest; session.Now < end; session.RunFor(Frame))
            if (isThere()) return true;
        return false;
    }
}
