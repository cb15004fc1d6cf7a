namespace FumbleStar;

/// <summary>
/// Covers the screen while the game waits for the server, and shows the status of the connection. After some seconds, the user can go on
/// without the server.
/// </summary>
internal static class ServerWaitPanel
{
    private const float OfferDelay = 8; // real seconds until the user can go on without the server

    /// <param name="goOn">Called when the user doesn't want to wait any longer.</param>
    /// <returns>The object to destroy when the wait is over.</returns>
    public static SceneObject AddTo(Transform canvas, Action goOn)
    {
        var trap = Widgets.Shade(canvas).Object.AddComponent<FocusTrap>(static trap => trap.KeepsFocus = true);
        var page = Widgets.DrawnPart(trap.Transform, "no-connection");
        page["sign"].Object.GetOrAddAnimator("waiting").SetTrigger("StartWaiting");
        DataManager.Instance.statusLabel = page.Text("status");
        page.Show("go-on", false);
        page.Button("go-on").Clicked.Add(goOn);
        trap.StartRoutine(Wait.RealSeconds(OfferDelay).Then(() =>
        {
            page.Show("go-on");
            page.Button("go-on").Select();
            trap.Cancelled = goOn;
        }));
        return trap.Object;
    }
}
