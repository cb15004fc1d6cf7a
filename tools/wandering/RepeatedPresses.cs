namespace Tools;

/// <summary>
/// Presses a control several times: as quick clicks, or again shortly before or after the server answers the first press.
/// </summary>
internal sealed class RepeatedPresses(SimulatedSession session)
{
    private enum PressTiming { AtOnce, DoubleClick, BeforeAnswer, AfterAnswer, ManyTimes }

    private const double Frame = 1 / 30.0;
    private const double RequestWithin = 1; // longest wait in seconds: for a request after a press, or for its answer after the delay

    private static readonly double[] serverDelays = [0.1, 0.3, 0.6, 2];

    private SeededRandom Random => session.Random;

    /// <param name="input">The device to press with, which must be able to reach the control.</param>
    public void PressTwice(SimulatedInput input, Control control)
    {
        var timing = Random.Pick(Enum.GetValues<PressTiming>());
        session.LogAction($"presses it again ({timing})");
        switch (timing)
        {
            case PressTiming.AtOnce:
                // A mouse reports at most one click per frame, a keyboard also several presses.
                input.TryPress(control, held: 0, after: input.IsPointer ? Frame : 0);
                input.PressAgain(held: 0);
                break;
            case PressTiming.DoubleClick:
                input.TryPress(control, held: Frame, after: Random.Range(0.03f, 0.3f));
                input.PressAgain();
                break;
            case PressTiming.ManyTimes:
                input.TryPress(control, held: Frame, after: Frame);
                for (var again = Random.Range(2, 8); again > 0; again--) input.PressAgain();
                break;
            default:
                PressAroundAnswer(input, control, answered: timing == PressTiming.AfterAnswer);
                break;
        }
    }

    private void PressAroundAnswer(SimulatedInput input, Control control, bool answered)
    {
        var usualDelay = session.Connection.Delay;
        if (usualDelay == 0) session.Connection.Delay = Random.Pick(serverDelays);
        var (place, requestBefore) = (session.Place, session.World.Web.LatestPost);
        input.TryPress(control, held: Frame, after: 0);
        if (Wait(RequestWithin, () => session.World.Web.LatestPost != requestBefore))
        {
            var asked = session.World.Web.LatestPost!;
            if (answered) Wait(session.Connection.Delay + RequestWithin, () => asked.Done);
            else session.RunFor(session.Connection.Delay - Frame);
        }
        // The second press counts as a new action if the first has sent no request, or if another control may now be at the pressed place.
        if (session.Place != place || session.World.Web.LatestPost == requestBefore || input.TargetHasChanged(control))
            session.OnPress(null);
        input.PressAgain();
        if (usualDelay == 0) session.Connection.Delay = 0;
    }

    /// <returns>False if the condition didn't become true in time.</returns>
    private bool Wait(double longest, Func<bool> condition)
    {
        for (var end = session.Now + longest; session.Now < end; session.RunFor(Frame))
            if (condition()) return true;
        return false;
    }
}
