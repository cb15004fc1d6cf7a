using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Handles purchases, one at a time: <c>Checkout.instance?.Buy(new ProductInfo(bundle))</c>. Asks for confirmation if a product
/// costs more than half of the user's money. A purchase counts only when the server has confirmed it.
/// </summary>
public sealed class Checkout : Component
{
    /// <summary>
    /// Seconds for which presses on prices are collected. A single press buys the product; two or more are taken for a mistake.
    /// </summary>
    private const float TapWindow = 0.25f;

    private const float DoublePressTime = 0.4f; // seconds to ignore further presses, after a press and after a finished purchase
    private const float WaitingPanelDelay = 0.4f; // seconds without an answer until the waiting panel appears

    private const float FlightTime = 0.5f; // seconds for the animation of the payment; the purchase is unpacked afterwards

    public static Checkout? instance { get => field.OrNull(); private set; }

    /// <summary>Raised when the server has confirmed a purchase.</summary>
    public readonly Listeners<ProductInfo> OnSold = new();

    private readonly List<(ProductInfo Sale, bool IsDeliberate)> taps = [];
    private float timer;
    private double readyTime; // real time until which presses are ignored
    private ProductInfo? paying;
    private Routine? waitingPanel;

    /// <summary>True while the server handles a purchase.</summary>
    internal bool IsPaying => paying is not null;

    protected override void OnWake() => instance = this;

    protected override void OnStart()
    {
        if (UnseenRewards.Bought.Any) UserNotificationManager.instance?.RunWhenIdle(ReportMissedPurchases);
        if (UnseenRewards.Unlocked.Any) UserNotificationManager.instance?.RunWhenIdle(UnlockEffectController.ShowMissed);
    }

    /// <summary>Buys a product after a press on its price. Accidental presses, and several in quick succession, buy nothing.</summary>
    public void Buy(ProductInfo sale)
    {
        // Judges the press now. On slow machines, it would no longer count as an accident at the end of TapWindow.
        if (paying is null && Clock.RealTime >= readyTime) taps.Add((sale, World.Interface.IsPressDeliberate));
    }

    protected override void OnFrame()
    {
        timer += Clock.RealDelta;
        if (timer <= TapWindow) return;
        var only = taps is [var tap] && (tap.IsDeliberate || tap.Sale.Price == 0) ? tap.Sale : null;
        timer = 0;
        taps.Clear();
        if (only is null) return;
        readyTime = Clock.RealTime + DoublePressTime;
        ConfirmAndPay(only);
    }

    private void ConfirmAndPay(ProductInfo sale)
    {
        if (!MenuBarController.CheckBalance(sale.InCoins ? 0 : sale.Price, sale.InCoins ? sale.Price : 0, showPanel: true)) return;
        if (sale.Price * 2 > sale.Balance) BuyConfirmPopup.Ask(sale, () => Pay(sale));
        else Pay(sale);
    }

    private void Pay(ProductInfo sale)
    {
        if (paying is not null || DataManager.Instance.CurrentDataProvider is not { } server) return;
        if (!sale.IsOffered())
        {
            Refuse();
            return;
        }
        paying = sale;
        ReportToMenu(started: true);
        var before = Purchases;
        if (sale.Pack is null) UnseenRewards.Bought.Add([new PendingPurchase { Name = sale.Name, Before = before }]);
        RestartRoutine(ref waitingPanel, Wait.RealSeconds(WaitingPanelDelay)
            .Then(static () => WaitingPanelController.instance?.StartWaiting(block: true)));
        server.SendIAPStartToServer((int)sale.ItemType, sale.BundleShortCode);
        server.SendIAPSuccessToServer((int)sale.ItemType, sale.BundleShortCode, answered =>
        {
            if (!Destroyed) FinishSale(sale, answered, before);
        });
    }

    private static void ReportToMenu(bool started) => UserNotificationManager.instance?.mainMenuController?.OnIAPStarted(started);

    private void FinishSale(ProductInfo sale, bool answered, int before)
    {
        paying = null;
        readyTime = Clock.RealTime + DoublePressTime; // for a moment, ignores presses that were still meant for this purchase
        ReportToMenu(started: false);
        waitingPanel?.Stop();
        WaitingPanelController.instance?.StopWaiting();
        if (!answered)
        {
            StartRoutine(LogInToCheck());
            return;
        }
        // The purchase stays stored until it is unpacked. If the game is closed before that, the next start reports the purchase.
        StartRoutine(Wait.For(static () => ChestController.instance is not { PanelShowing: true }).Then(UnseenRewards.Bought.Clear));
        if (Purchases > before)
        {
            AudioManager.instance?.PlayFromCollection("till");
            if (sale is { Price: > 0, MoneyTarget.Object: { Destroyed: false } place })
            {
                ChestController.instance?.DelayUnpacking(FlightTime);
                MenuBarController.instance?.FlyMoneyTo(place.Transform, sale.InCoins, sale.Price);
            }
            if (sale.MoneyTarget is not null) MenuBarController.instance?.SetBalanceOrigin(BalanceChangeOrigin.Store, sale.MoneyTarget);
            sale.OnSold?.Invoke();
            OnSold.Invoke(sale);
            AnalyticsManager.Instance.OnPurchasedProduct(sale);
        }
        else Refuse();
    }

    private static void Refuse() =>
        ModalPanel.Ask("NOT FOR SALE", "Somebody has taken it off the shelf.\nYou have paid nothing.").Cancel(text: "OH WELL");

    /// <summary>Number of the user's purchases, as counted by the server. An increase proves that the last purchase was paid.</summary>
    private static int Purchases => CurrentUser.Instance.user?.IAPs ?? 0;

    /// <summary>Logs in again to find out whether the server has received the purchase.</summary>
    private static IEnumerator<Wait> LogInToCheck()
    {
        var user = CurrentUser.Instance.user;
        WaitingPanelController.instance?.StartWaiting(block: true);
        DataManager.Instance.RequestRelogin();
        yield return Wait.For(() => CurrentUser.Instance.user != user);
        ReportMissedPurchases();
    }

    /// <summary>Tells the user about purchases that were paid although the server's answer was lost, such as by a crash.</summary>
    private static void ReportMissedPurchases()
    {
        var cash = CurrentUser.Instance.user?.SoldItems.Sum(static thing => thing.Cash) ?? 0;
        var change = cash > 0 ? $" What you had already has turned into {cash} cash." : "";
        foreach (var purchase in UnseenRewards.Bought.TakeAll().SelectMany(static purchases => purchases))
        {
            if (Purchases <= purchase.Before) continue;
            ModalPanel.Ask("IT IS YOURS", $"The line went dead for a moment, but the {purchase.Name} is paid for.{change}")
                .Cancel(text: "OK");
        }
    }
}
