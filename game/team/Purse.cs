namespace FumbleStar;

public static class Purse
{
    /// <summary>Whether the user can pay something. If not, a popup says so, and where there is more.</summary>
    public static bool Covers(int cash, int coins)
    {
        var has = CurrentUser.Instance.user?.Currency ?? new Currency();
        if (has.Cash >= cash && has.Coins >= coins) return true;
        MiniMenuController.instance!.OpenDrawing("not-enough");
        return false;
    }
}
