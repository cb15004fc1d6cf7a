using System.Numerics;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>A season and all that comes of it, as somebody in the menu lives through it.</summary>
public sealed class SeasonTests : AtOfficeFixture
{
    private const int Day = 86_400;

    private static User User => CurrentUser.Instance.user!;

    public SeasonTests()
    {
        World.Scenes.Load(GameScenes.Menu);
        Frames(1);
        DataManager.Instance.UserNotificationManager_OnNewUserStageUpdated(User.KnowsTheGame);
    }

    private void Win(int matches)
    {
        for (var match = 0; match < matches; match++)
        {
            DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
            DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = new Vector2(3, 1), Tackles = new Vector2(match % 5, 0) });
            Frames(0.1);
        }
    }

    private static PopupView? Front => MenuPopupManager.instance!.Front?.Object.GetComponent<PopupView>();

    /// <summary>What is expected may come after other news.</summary>
    private T Await<T>(Func<T, bool>? wanted = null) where T : PopupView
    {
        for (var wait = 0; wait < 40; wait++)
        {
            if (Front is T popup && wanted?.Invoke(popup) != false) return popup;
            Front?.OnCancel();
            Frames(0.5);
        }
        throw new TimeoutException($"No {typeof(T).Name} has come. {string.Join(", ", User.Notifications.Select(static news => $"{news.Id} {news.Type} {news.Processed}"))}; {Front?.Object.Name}; {string.Join("\n", Log.Errors)}");
    }

    /// <summary>Closes whatever is shown, as a user does who wants to go on.</summary>
    private void PressAllAway()
    {
        for (var quiet = 0; quiet < 10; quiet = Front is null ? quiet + 1 : 0)
        {
            Front?.OnCancel();
            Frames(0.5);
        }
    }

    [Fact]
    public void A_season_ends_with_its_result_a_reward_and_the_next_group()
    {
        Win(8);
        PressAllAway();
        var (league, rivals) = (League.Of(User)!, ItemCollection.Instance.LeagueGroup.Sum(static member => member.Wins + member.Draws + member.Losses));
        Assert.True(league.Counts);

        Office.Ahead += Day;
        DataManager.Instance.UserLeagueController_RequestLeagueRank();
        Frames(0.2);
        Assert.True(ItemCollection.Instance.LeagueGroup.Sum(static member => member.Wins + member.Draws + member.Losses) > rivals); // they have played on

        Office.Ahead += 3 * Day;
        DataManager.Instance.UserLeagueController_RequestLeagueRank();
        var result = Await<SeasonResultView>(static view => view.Result.Rank > 0).Result;
        var (cash, coins) = (User.Currency!.Cash, User.Currency.Coins);
        PressAllAway();
        Assert.Equal((cash + result.CashReward, coins + result.CoinReward), (User.Currency.Cash, User.Currency.Coins));
        Assert.Equal(result.League!.Id, League.Of(User)!.Id);
        Assert.Equal(0, User.League!.Wins);
        Assert.True(League.Of(User)!.EndTime > DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        Assert.Empty(Log.Errors);
    }

    [Fact]
    public void Enough_points_of_experience_bring_a_level_which_the_server_pays_once()
    {
        Win(1);
        PressAllAway();
        var (level, coins) = (User.Stats!.UserLevel, User.Currency!.Coins);
        while (User.Stats.XP < User.Stats.NextLevelXP) Win(1);
        Assert.True(CurrentUser.Instance.showingUserLevelUp);
        var step = Await<LevelUpView>().Step;
        PressAllAway();
        Assert.Equal((level + 1, step.NewLevel), (User.Stats.UserLevel, User.Stats.UserLevel));
        Assert.True(User.Currency.Coins >= coins + step.Coins);
        Assert.False(CurrentUser.Instance.showingUserLevelUp);
    }
}
