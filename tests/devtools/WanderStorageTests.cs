using Desktop;
using FumbleStar;
using Office;
using Orvane.Data;

namespace Tests;

public sealed class WanderStorageTests
{
    [Fact]
    public void After_a_power_loss_the_files_are_as_they_were_at_that_moment()
    {
        using var disk = new WanderStorage();
        int user, cash;
        using (var office = new OfficeServer(LocalStore.Folder, development: true))
        {
            using var guest = new OfficeGuest(office.Address);
            guest.Login();
            Earn(guest, 50);
            (user, cash) = (guest.Id, guest.Money.Cash);
            disk.LosePower();
            Earn(guest, 900);
        }
        disk.RestartAfterPowerLoss();
        Assert.Equal(50, LocalStore.Preferences.GetInt("earned"));
        using var later = new OfficeServer(LocalStore.Folder);
        Assert.Equal(cash, later.Find(user)?.Currency?.Cash);
    }

    private static void Earn(OfficeGuest guest, int cash)
    {
        guest.SendEvent(EventID.UserBalanceChange, cash, 0);
        LocalStore.Preferences.SetInt("earned", cash);
        LocalStore.Preferences.Flush();
    }
}
