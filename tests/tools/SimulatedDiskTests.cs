using Desktop;
using FumbleStar;
using Orvane.Data;
using Server;

namespace Tests;

public sealed class SimulatedDiskTests
{
    [Fact]
    public void After_a_power_loss_the_files_are_as_they_were_at_that_moment()
    {
        using var disk = new SimulatedDisk();
        int user, cash;
        using (var server = new GameServer(LocalStore.Folder, development: true))
        {
            using var client = new ServerClient(server.Address);
            client.Login();
            Earn(client, 50);
            (user, cash) = (client.Id, client.Money.Cash);
            disk.LosePower();
            Earn(client, 900);
        }
        disk.RestartAfterPowerLoss();
        Assert.Equal(50, LocalStore.Preferences.GetInt("earned"));
        using var later = new GameServer(LocalStore.Folder);
        Assert.Equal(cash, later.Find(user)?.Currency?.Cash);
    }

    private static void Earn(ServerClient client, int cash)
    {
        client.SendEvent(EventID.UserBalanceChange, cash, 0);
        LocalStore.Preferences.SetInt("earned", cash);
        LocalStore.Preferences.Flush();
    }
}
