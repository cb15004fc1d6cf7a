namespace FumbleStar;

/// <summary>What the user can pay with. The office decides in the end; this spares a way that leads nowhere.</summary>
public static class MenuBarController
{
    /// <summary>Whether the user has so much of both.</summary>
    /// <param name="showPanel">Says what is missing, cash first.</param>
    public static bool CheckBalance(int cash, int coins, bool showPanel = false)
    {
        var balance = CurrentUser.Instance.user?.Currency ?? new Currency();
        if (balance.Cash >= cash && balance.Coins >= coins) return true;
        if (showPanel)
        {
            var missing = balance.Cash < cash ? "cash" : "coins";
            ModalPanel.Ask($"NOT ENOUGH {missing.ToUpperInvariant()}!", $"You don't have enough {missing} for that!", Widgets.Sprite(missing == "cash" ? "icon-cash" : "icon-coin")).Cancel(text: "OK");
        }
        return false;
    }
}
