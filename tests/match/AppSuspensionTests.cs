using Engine;
using FumbleStar;
using Orvane.Settings;

namespace Tests;

/// <summary>The user minimises the game during a match and comes back. Each simulated touchdown takes ten seconds here.</summary>
public sealed class AppSuspensionTests : MatchFixture
{
    private readonly WallClock wall = new(DateTimeOffset.UnixEpoch);

    private void BeginSuspendablePlay(bool opponentPlaysOn) => BeginPlay(setup: match => SetUpSimulation(match, opponentPlaysOn));

    private void SetUpSimulation(LevelController match, bool opponentPlaysOn)
    {
        World.Clock.TimeProvider = wall;
        match.levelSetting.usePlaySimulationOnAppPause = opponentPlaysOn;
        match.levelSetting.minSuspendTimeForPlaySimulation = 5;
        match.levelSetting.simulatedPlayScoreTime = new(10, 10);
    }

    private void SuspendAppFor(double seconds)
    {
        World.PauseApplication(true);
        wall.Advance(seconds);
        World.PauseApplication(false);
    }

    [Theory]
    [InlineData(true, 4, 0, 0)]     // too short for a simulation
    [InlineData(true, 25, 25, 12)]  // time for two touchdowns
    [InlineData(false, 25, 0, 0)]   // the match waits for the user
    public void The_opponent_scores_while_the_app_is_suspended(bool playsOn, double seconds, float played, int points)
    {
        BeginSuspendablePlay(playsOn);
        var elapsed = Game.ElapsedMatchTime;
        SuspendAppFor(seconds);
        Assert.Equal(elapsed + played, Game.ElapsedMatchTime, 0.01f);
        Assert.Equal((0, points), (Game.Team1Score, Game.Team2Score));
        AdvanceTime(2);
        Assert.Equal(GameState.playing, Match.gameState);
        Assert.Equal(6, Match.Player1Characters.Concat(Match.Player2Characters).Distinct().Count());
        Assert.True(Game.ElapsedMatchTime > elapsed + played + 0.5f); // the match clock goes on
        ScoreTouchdown();
        Assert.Equal((6, points), (Game.Team1Score, Game.Team2Score));
    }

    [Fact]
    public void Time_stands_still_until_the_app_and_the_server_are_both_back()
    {
        BeginSuspendablePlay(opponentPlaysOn: true);
        Match.SuspendApp(lostServer: true);
        SuspendAppFor(2);
        Assert.Equal(0, World.Clock.Scale);
        wall.Advance(25);
        Match.ResumeSuspendedApp(lostServer: true);
        Assert.NotEqual(0, World.Clock.Scale);
        Assert.Equal(0, Game.Team2Score); // The opponent doesn't score while the server is lost.
    }

    [Fact]
    public void A_celebration_waits_until_the_app_is_resumed()
    {
        BeginSuspendablePlay(opponentPlaysOn: false);
        ScoreTouchdown();
        World.PauseApplication(true);
        AdvanceTime(20);
        Assert.Equal(GameState.celebrating, Match.gameState);
        World.PauseApplication(false);
        Assert.True(Until(() => Match.gameState == GameState.kickoff));
    }

    [Fact]
    public void A_match_begins_normally_after_the_app_was_suspended_while_teams_spawned()
    {
        Begin(setup: match =>
        {
            SetUpSimulation(match, opponentPlaysOn: true);
            AdvanceTime(0.02); // the teams are still spawning
            Assert.False(match.finishedSpawningPlayers);
            SuspendAppFor(25);
        });
        Assert.True(Until(() => Match.gameState == GameState.kickoff));
        Assert.Equal((0, 0), (Game.Team1Score, Game.Team2Score));
    }

    [Fact]
    public void The_clock_skips_the_users_absence_during_loading_but_not_again_in_a_rematch()
    {
        BeginPlay(setup: match =>
        {
            SetUpSimulation(match, opponentPlaysOn: true);
            GameSettings.Instance.SetFloat(FS2Settings.MATCHMAKING_TIMEOUT, 9);
        });
        Assert.InRange(Game.ElapsedMatchTime, 9, 11);
        Match.ResetGame();
        SkipKickOff();
        Assert.InRange(Game.ElapsedMatchTime, 0, 2);
    }

    [Fact]
    public void A_match_that_ends_while_the_app_is_suspended_offers_no_rematch()
    {
        BeginSuspendablePlay(opponentPlaysOn: true);
        SuspendAppFor(10_000);
        Assert.True(Game.MatchEnded);
        Assert.Same(Match.team2, Game.winners);
        Assert.False(ResultsOfferRematch());

        Match.ResetGame();
        SkipKickOff();
        (Game.Team1Score, Game.ElapsedMatchTime) = (6, Game.MatchTime);
        Assert.True(ResultsOfferRematch());
    }

    private bool ResultsOfferRematch()
    {
        Assert.True(Until(() => World.Scenes.Find(SceneNames.Results) is not null));
        AdvanceTime(0.1);
        var offered = World.FindComponents<Label>().Exists(label => label.Text == "PLAY AGAIN");
        World.Scenes.Unload(SceneNames.Results);
        return offered;
    }

    [Fact]
    public void A_tie_at_the_end_of_a_suspension_leads_to_sudden_death()
    {
        BeginSuspendablePlay(opponentPlaysOn: true);
        Game.ElapsedMatchTime = Game.MatchTime - 5;
        SuspendAppFor(9); // too short for a score
        Assert.True(Game.SuddenDeath);
        AdvanceTime(2);
        Assert.Equal(GameState.playing, Match.gameState);
    }
}
