using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>The payments that the server reports to tools.</summary>
public sealed class StatementTests : OfficeFixture
{
    [Fact]
    public void Reported_payments_add_up_to_the_balance_in_the_database()
    {
        var (before, statement) = (Money, new List<Payment>());
        office.OnPayment = statement.Add;
        Earn(1000, 50);
        Play();
        Earn(-1_000_000, 0); // more than the balance
        Assert.Equal([EventID.UserBalanceChange, EventID.MatchEnd], statement.Select(static payment => payment.For).Distinct());
        Assert.Equal(0, Money.Cash);
        var known = office.Find(client.Id)!.Currency!;
        Assert.Equal(Money, (known.Cash, known.Coins));
        Assert.Equal(Money, (before.Cash + statement.Sum(static payment => payment.Cash), before.Coins + statement.Sum(static payment => payment.Coins)));
        Assert.Null(office.Find(client.Id + 1));
    }
}
