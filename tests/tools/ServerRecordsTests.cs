using Desktop;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>The server's records, with which the monkey test compares what users see.</summary>
public sealed class ServerRecordsTests() : GameWithServerFixture(development: true)
{
    [Fact]
    public void ServerRecords_return_a_users_balance_and_each_payment_once()
    {
        var file = new ServerRecords(Server);
        World.Scenes.Load(SceneNames.Menu);
        Frames(3);
        var user = CurrentUser.Instance.user!;
        var cash = file.Find(user.Id)!.Currency!.Cash;
        while (file.TryTakePayment(out _)) { } // the payments of a new user
        DataManager.Instance.CurrentUser_OnUserBalanceChange(70, -1);
        Frames(0.5);
        Assert.True(file.TryTakePayment(out var payment));
        Assert.Equal(new Payment(user.Id, payment.Request, EventID.UserBalanceChange, 70, -1), payment);
        Assert.False(file.TryTakePayment(out _));
        Assert.Equal(cash + 70, file.Find(user.Id)!.Currency!.Cash);
    }
}
