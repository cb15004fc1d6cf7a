namespace FumbleStar;

/// <summary>Requests that cost the user money.</summary>
internal static class PaidRequests
{
    /// <summary>
    /// Sends a request after a press on its price, like <see cref="ServerRequest.Send"/>. Sends nothing if the press was accidental, or if
    /// the user can't pay; a popup then tells what money is missing.
    /// </summary>
    /// <returns>True if the request was sent.</returns>
    internal static bool Pay(
        this ServerRequest request, int cash, int coins, Action send, Func<bool> isDone, Action? then = null, Action? onFailed = null) =>
        !request.Pending && MenuBarController.CheckBalance(cash, coins, showPanel: true) && request.Send(send, isDone, then, onFailed);
}
