/*
 * Compares the user's currency with the menu bar, and passes while the menu is covered or the bar
 * is inactive.
 */
namespace Tools;

/// <summary>The menu must show the balance that the server has sent.</summary>
public sealed class BalanceCheck() : GameCheck(patience: 3)
{
    private (int Cash, int Coins) lastBalance;

    protected override string? Check(double now)
    {
        if (CurrentUser.Instance.user?.Currency is not { } money || !MiniMenuController.IsUncovered) return null;
        if (MenuBarController.instance is not { Object.ActiveInHierarchy: true } bar) return null;
        // A balance that differs from the last one compared passes once, so the bar can catch up.
        var isNew = lastBalance != (money.Cash, money.Coins);
        lastBalance = (money.Cash, money.Coins);
        return isNew || bar.IsShowing(money) ? null : $"the menu doesn't show {money.Cash} cash and {money.Coins} coins";
    }
}
