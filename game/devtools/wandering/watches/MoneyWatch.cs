namespace FumbleStar;

/// <summary>The menu must show the balance that the server has sent.</summary>
public sealed class MoneyWatch() : Watch(patience: 3)
{
    private (int Cash, int Coins) last;

    protected override string? Look(double now)
    {
        if (CurrentUser.Instance.user?.Currency is not { } money || MenuBarController.instance is not { Object.ActiveInHierarchy: true } bar || !MiniMenuController.IsFree) return null;
        var isNew = last != (money.Cash, money.Coins);
        last = (money.Cash, money.Coins);
        return isNew || bar.Shows(money) ? null : $"the menu doesn't show {money.Cash} cash and {money.Coins} coins";
    }
}
