namespace Tools;

/// <summary>
/// A promotion that has ended must not be for sale, and an ended championship must not show any time left. The server has sent both end
/// times in advance, so the game must notice them without another answer.
/// </summary>
public sealed class EndedOfferCheck() : GameCheck(patience: 2)
{
    protected override string? Check(double now) => MiniMenuController.instance?.TopScreen switch
    {
        BundleOfferViewController popup => Check(popup),
        ChampionshipMenuController screen => Check(screen),
        _ => null,
    };

    private static string? Check(BundleOfferViewController popup) =>
        BundleOfferViewController.TimeLeft(popup.Offer) <= TimeSpan.Zero
            && popup.GetComponentsInChildren<BundleOfferProductButtonController>()
                .Exists(static product => product.GetComponent<Button>() is { IsUsable: true })
            ? $"{popup.Offer.Desc} has ended, but is still for sale" : null;

    private static string? Check(ChampionshipMenuController screen)
    {
        if (!TimedChanges.Ends.Any(end => end.What == TimedEnd.Championship && end.At <= screen.Clock.Now)) return null;
        var time = screen.GetComponentsInChildren<Label>().Find(static label => label.Object.Name == "time-left");
        return time is { Object.ActiveInHierarchy: true } ? $"the championship has ended, but shows {time.Text}" : null;
    }
}
