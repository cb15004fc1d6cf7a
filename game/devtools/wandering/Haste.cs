namespace FumbleStar;

/// <summary>
/// Presses a control twice: as a double click, or again because nothing has happened, just before or after the server's answer.
/// </summary>
internal sealed class Haste(WanderedGame game)
{
    private enum Pace { AtOnce, DoubleClick, BeforeAnswer, AfterAnswer, Drums }

    private const double Frame = 1 / 30.0;
    private const double RequestWithin = 1; // seconds within which a press sends its request, if it has one

    private static readonly double[] latenesses = [0.1, 0.3, 0.6, 2];

    private SeededRandom Random => game.Random;

    /// <param name="hand">Must be able to reach the control.</param>
    public void PressTwice(VirtualHand hand, Control control)
    {
        var pace = Random.Pick(Enum.GetValues<Pace>());
        game.Note($"twice, {pace}");
        switch (pace)
        {
            case Pace.AtOnce:
                hand.TryPress(control, held: 0, after: hand.Points ? Frame : 0); // a mouse reports one click per frame, a keyboard all presses
                hand.PressAgain(held: 0);
                break;
            case Pace.DoubleClick:
                hand.TryPress(control, held: Frame, after: Random.Range(0.03f, 0.3f));
                hand.PressAgain();
                break;
            case Pace.Drums:
                hand.TryPress(control, held: Frame, after: Frame);
                for (var again = Random.Range(2, 8); again > 0; again--) hand.PressAgain();
                break;
            default:
                PressAroundAnswer(hand, control, answered: pace == Pace.AfterAnswer);
                break;
        }
    }

    private void PressAroundAnswer(VirtualHand hand, Control control, bool answered)
    {
        var usualLateness = game.Line.Delay;
        if (usualLateness == 0) game.Line.Delay = Random.Pick(latenesses);
        var (place, requestBefore) = (game.Place, game.World.Web.LatestPost);
        hand.TryPress(control, held: Frame, after: 0);
        if (Wait(RequestWithin, () => game.World.Web.LatestPost != requestBefore))
        {
            var asked = game.World.Web.LatestPost!;
            if (answered) Wait(game.Line.Delay + RequestWithin, () => asked.Done);
            else game.Pass(game.Line.Delay - Frame);
        }
        if (game.Place != place || game.World.Web.LatestPost == requestBefore || hand.LiesOnOther(control)) game.Press(null); // the second press is meant for what is there by now
        hand.PressAgain();
        if (usualLateness == 0) game.Line.Delay = 0;
    }

    /// <returns>False if the condition didn't become true in time.</returns>
    private bool Wait(double longest, Func<bool> isThere)
    {
        for (var end = game.Now + longest; game.Now < end; game.Pass(Frame))
            if (isThere()) return true;
        return false;
    }
}
