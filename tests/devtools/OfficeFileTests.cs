using Desktop;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>What wanderers' books are held against.</summary>
public sealed class OfficeFileTests() : AtOfficeFixture(development: true)
{
    [Fact]
    public void The_office_s_file_tells_what_somebody_has_and_each_sum_once()
    {
        var file = new OfficeFile(Office);
        World.Scenes.Load(GameScenes.Menu);
        Frames(3);
        var user = CurrentUser.Instance.user!;
        var cash = file.Find(user.Id)!.Currency!.Cash;
        while (file.TryTakePayment(out _)) { } // what he begins with
        DataManager.Instance.CurrentUser_OnUserBalanceChange(70, -1);
        Frames(0.5);
        Assert.True(file.TryTakePayment(out var payment));
        Assert.Equal(new Payment(user.Id, payment.Request, EventID.UserBalanceChange, 70, -1), payment);
        Assert.False(file.TryTakePayment(out _));
        Assert.Equal(cash + 70, file.Find(user.Id)!.Currency!.Cash);
    }
}
