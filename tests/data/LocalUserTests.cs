using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.Data.Cryptography;
using Orvane.Settings;

namespace Tests;

/// <summary>Screens' requests and the events that follow, with the back-end that needs no server.</summary>
public sealed class LocalUserTests : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly List<string> updates = [];
    private World world;

    public LocalUserTests()
    {
        world = Start();
        DataManager.OnDisplayNameUpdated.Add(OnNameChanged);
        DataManager.OnFlagUpdated.Add(OnFlagChanged);
        DataManager.OnTeamStatusUpdated.Add(OnTeamStatusChanged);
        DataManager.OnUserTeamUpdated.Add(OnTeamChanged);
    }

    public void Dispose()
    {
        DataManager.OnDisplayNameUpdated.Remove(OnNameChanged);
        DataManager.OnFlagUpdated.Remove(OnFlagChanged);
        DataManager.OnTeamStatusUpdated.Remove(OnTeamStatusChanged);
        DataManager.OnUserTeamUpdated.Remove(OnTeamChanged);
        world.Dispose();
        folder.Dispose();
    }

    private static User User => CurrentUser.Instance.user!;

    private void OnNameChanged() => updates.Add($"name {User.DisplayName}");
    private void OnFlagChanged() => updates.Add($"flag {User.Flag}");
    private void OnTeamStatusChanged(string firstName, string secondName, int activeTeam) =>
        updates.Add($"{firstName} {secondName} with team {activeTeam}");
    private void OnTeamChanged(UserTeam team)
    {
        var players = string.Join(' ', team.userTeam!.players.Select(player => player.Id));
        updates.Add($"team {team.TeamIndex}: {players} in jersey {team.userTeam.jersey!.Id}");
    }

    private World Start()
    {
        var started = new World();
        var items = ItemCollection.Instance;
        items.Players = [.. Enumerable.Range(1, 6).Select(id => new Player { Id = id, Speed = 10 * id, StarterItem = id <= 3 })];
        items.Jerseys = [new Jersey { Id = 5, StarterItem = true }, new Jersey { Id = 6 }];
        items.OfflineTeams =
        [
            new Team
            {
                Id = 1, FirstName = "Copper", SecondName = "Foxes", Player1 = 1, Player2 = 2, Player3 = 3, Jersey = 5,
                Color1 = 7, StarterItem = true,
            },
            new Team
            {
                Id = 2, FirstName = "Midnight", SecondName = "Owls", Player1 = 2, Player2 = 3, Player3 = 1, Jersey = 5,
                StarterItem = true,
            },
            new Team { Id = 3, FirstName = "Shaggy", SecondName = "Yaks", Player1 = 4, Player2 = 5, Player3 = 6, Jersey = 6 },
        ];
        var carrier = new SceneObject("Data");
        var provider = carrier.AddComponent<LocalDataProvider>(provider =>
        {
            (provider.UsePersistentStorage, provider.ConnectionString) = (false, folder.File("data.bin"));
            provider.EncryptionMethod = DataEncryptionMethod.NoEncryption;
        });
        carrier.AddComponent<DataManager>(manager => (manager.DataProviders, manager.CurrentDataProviderIndex) = ([provider], 0));
        started.RunFrame(0.02);
        return started;
    }

    private void StartAgain()
    {
        world.Dispose();
        world = Start();
    }

    [Fact]
    public void A_new_user_has_the_starter_items()
    {
        Assert.Equal(("Copper", "Foxes", 1), (User.FirstName, User.SecondName, User.ActiveTeam));
        Assert.Equal([1, 2], CurrentUser.Instance.userTeams.Select(team => team.TeamIndex));
        Assert.Equal([1, 2, 3], User.Unlocked!.Players.Select(player => player.ItemId));
        Assert.Equal(20, GameSettings.Instance.GetRecord<Team>(FS2Settings.USERTEAM_KEY)!.Speed);
    }

    [Fact]
    public void A_login_announces_the_active_team()
    {
        StartAgain();
        DataManager.Instance.RequestRelogin();
        DataManager.Instance.Handle_OnTeamStatusUpdated(User.FirstName, User.SecondName, User.ActiveTeam);
        Assert.Equal(Enumerable.Repeat("Copper Foxes with team 1", 3), updates);
    }

    [Fact]
    public void Changes_of_the_user_are_announced_and_saved()
    {
        var data = DataManager.Instance;
        data.TeamSelection_OnTeamSelectionRequest(2);
        data.TeamSelection_OnTeamSelectionRequest(3); // a team that the user doesn't own
        data.ChangeNamePanelController_OnTeamNameChanged("Mudbath", "Hippos \ud83d\u0001", 4);
        data.TeamSelection_OnTeamSelectionRequest(1);
        data.NewUserPanelController_OnDisplayNameChanged("Zoë");
        data.NewUserPanelController_OnFlagChanged("iceland");
        data.TeamMenuController_OnTeamChangeRequest(1, 4, 5, 6, 0, 6, 0, 0, 0, 0);
        data.UserNotificationManager_OnNewUserStageUpdated(3);
        data.TeamMenuController_OnSaveUserKit(2, 1, 6, 1, 1);
        Assert.Equal(
        [
            "Midnight Owls with team 2",
            "Mudbath Hippos \ud83d\u0001 with team 2",
            "Mudbath Hippos \ud83d\u0001 with team 1",
            "name Zoë",
            "flag iceland",
            "team 1: 4 5 6 in jersey 6",
        ], updates);

        User.Password = "hush";
        data.SetUserTargetedAds(1);
        Assert.DoesNotContain("hush", File.ReadAllText(folder.File("data.bin")));

        StartAgain();
        Assert.Equal(("Zoë", "iceland", 3, 1, 1), (User.DisplayName, User.Flag, User.NewUserStage, User.TargetedAds, User.ActiveTeam));
        Assert.Equal((2, 6), (User.UserKits.Single().Index, User.UserKits.Single().Jersey));
        var team = GameSettings.Instance.GetRecord<Team>(FS2Settings.USERTEAM_KEY)!;
        Assert.StartsWith("Mudbath Hippos", $"{team.FirstName} {team.SecondName}");
        Assert.Equal((50, 7), (team.Speed, team.Color1));
    }

    [Fact]
    public void A_deleted_user_stays_deleted_after_a_restart()
    {
        DataManager.Instance.NewUserPanelController_OnDisplayNameChanged("Zoë");
        DataManager.Instance.RequestUserDelete();
        Assert.Equal("", User.DisplayName);
        StartAgain();
        Assert.Equal("", User.DisplayName);
    }
}
