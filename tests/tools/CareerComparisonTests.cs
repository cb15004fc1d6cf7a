using System.Diagnostics.CodeAnalysis;
using Engine;
using FumbleStar;
using Orvane.Data;
using Tools;

namespace Tests;

/// <summary>The monkey test's check of the user's career reports faults, and only those.</summary>
public sealed class CareerComparisonTests : GameWithServerFixture, IServerRecords
{
    private readonly List<string> reports = [];
    private Action<User> forge = static _ => { };

    User? IServerRecords.Find(int id)
    {
        var user = Server.Find(id);
        forge(user!);
        return user;
    }

    bool IServerRecords.TryTakePayment([NotNullWhen(true)] out Payment? payment) => throw new NotSupportedException();

    public static TheoryData<string, Action<User>> Forgeries => new()
    {
        { "", static _ => { } },
        { "tackles rose from 9 to 19, but 1 matches bring 9", static user => user.Stats!.Tackles++ },
        { "league points rose from 3 to 0, but 1 matches bring 3", static user => user.Stats!.LeaguePoints = 0 },
        { "wins in the table rose from 1 to 1, but 1 matches bring 1", static user => user.League!.Wins = 1 },
        { "the medal for Touchdowns rose", static user => user.Achievements[0].Value++ },
        { "2 medals were given for 4 Touchdowns, but 1 are due", static user => user.Achievements[0].Level++ },
    };

    /// <summary>Opens the menu, and compares for the first time.</summary>
    private CareerComparison Start()
    {
        World.Scenes.Load(SceneNames.Menu);
        Frames(3);
        CurrentUser.Instance.user!.NewUserStage = User.IntroductionDone;
        var comparison = new CareerComparison();
        comparison.BeginSession(World, this, reports.Add);
        comparison.OnHomeScreen();
        return comparison;
    }

    /// <summary>The user wins two matches by two touchdowns each. After the second, the server's data are changed.</summary>
    [Theory]
    [MemberData(nameof(Forgeries))]
    public void A_career_that_differs_from_the_sum_of_the_matches_is_reported(string words, Action<User> forgery)
    {
        var comparison = Start();
        Win(comparison);
        comparison.OnHomeScreen();
        Assert.Empty(reports);
        Win(comparison);
        forge = forgery;
        comparison.OnHomeScreen();
        if (words == "") Assert.Empty(reports);
        else Assert.Contains(reports, report => report.StartsWith(words));
    }

    /// <summary>The server counts a conceded match as a defeat, even if the user closes the game before the menu has loaded.</summary>
    [Fact]
    public void A_match_conceded_just_before_the_game_closes_may_count_as_a_defeat()
    {
        var comparison = Start();
        var match = BeginMatch(comparison);
        DataManager.Instance.CurrentGame_OnCurrentMatchAborted();
        comparison.OnClose(cut: false);
        match.Object.Destroy();
        Frames(2);
        comparison.BeginSession(World, this, reports.Add);
        comparison.OnHomeScreen();
        Assert.Equal(1, Server.Find(CurrentUser.Instance.user!.Id)!.Stats!.LeagueLosses);
        Assert.Empty(reports);
    }

    private static LevelController BeginMatch(CareerComparison comparison)
    {
        var match = new SceneObject("Match").AddComponent<LevelController>(static match => match.Enabled = false);
        (match.GameType, match.gameState) = (GameType.League, GameState.playing);
        DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
        comparison.OnTick();
        return match;
    }

    /// <summary>Wins a league match by two touchdowns and nine tackles.</summary>
    private void Win(CareerComparison comparison)
    {
        var match = BeginMatch(comparison);
        for (var i = 0; i < 11; i++)
        {
            var type = i < 2 ? MatchEventType.Touchdown : MatchEventType.CompletedTackle;
            match.MatchEvents.Add(new MatchEvent(type, new Player(), team2: false, i));
        }
        (CurrentGame.Instance.Team1Score, match.gameState) = (12, GameState.gameEnd);
        comparison.OnTick();
        DataManager.Instance.CurrentGame_OnCurrentMatchEnded((int)WinningTeam.Player1, match.GetTeamMatchStats());
        match.Object.Destroy();
        Frames(2); // the server treats equal results within a second as one repeated request
    }
}
