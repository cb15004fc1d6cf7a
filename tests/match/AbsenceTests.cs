using Engine;
using FumbleStar;

namespace Tests;

/// <summary>The player minimises the game and comes back. A touchdown in thought takes ten seconds here.</summary>
public sealed class AbsenceTests : MatchFixture
{
    private readonly WallClock wall = new(DateTimeOffset.UnixEpoch);

    private void PlayWithAbsences(bool opponentPlaysOn) => BeginPlay(setup: match => Allow(match, opponentPlaysOn));

    private void Allow(LevelController match, bool opponentPlaysOn)
    {
        World.Clock.OnTheWall = wall;
        match.levelSetting.usePlaySimulationOnAppPause = opponentPlaysOn;
        match.levelSetting.minSuspendTimeForPlaySimulation = 5;
        match.levelSetting.simulatedPlayScoreTime = new(10, 10);
    }

    private void GoAway(double seconds)
    {
        World.PauseApplication(true);
        wall.Pass(seconds);
        World.PauseApplication(false);
    }

    [Theory]
    [InlineData(true, 4, 0, 0)]     // only a moment
    [InlineData(true, 25, 25, 12)]  // two full intervals
    [InlineData(false, 25, 0, 0)]   // the match waits for whoever plays it
    public void The_opponent_scores_while_nobody_is_there(bool playsOn, double seconds, float played, int points)
    {
        PlayWithAbsences(playsOn);
        var elapsed = Game.ElapsedMatchTime;
        GoAway(seconds);
        Assert.Equal(elapsed + played, Game.ElapsedMatchTime, 0.01f);
        Assert.Equal((0, points), (Game.Team1Score, Game.Team2Score));
        Pass(2);
        Assert.Equal(GameState.playing, Match.gameState);
        Assert.Equal(6, Match.Player1Characters.Concat(Match.Player2Characters).Distinct().Count());
        Assert.True(Game.ElapsedMatchTime > elapsed + played + 0.5f); // time goes on
        ScoreTouchdown();
        Assert.Equal((6, points), (Game.Team1Score, Game.Team2Score));
    }

    [Fact]
    public void Time_stands_still_until_player_and_server_are_both_back()
    {
        PlayWithAbsences(opponentPlaysOn: true);
        Match.SuspendApp(lostServer: true);
        GoAway(2);
        Assert.Equal(0, World.Clock.Scale);
        wall.Pass(25);
        Match.ResumeSuspendedApp(lostServer: true);
        Assert.NotEqual(0, World.Clock.Scale);
        Assert.Equal(0, Game.Team2Score); // Nobody is to blame for a server.
    }

    [Fact]
    public void A_score_is_celebrated_for_those_who_are_there()
    {
        PlayWithAbsences(opponentPlaysOn: false);
        ScoreTouchdown();
        World.PauseApplication(true);
        Pass(20);
        Assert.Equal(GameState.celebrating, Match.gameState);
        World.PauseApplication(false);
        Assert.True(Until(() => Match.gameState == GameState.kickoff));
    }

    [Fact]
    public void Who_goes_before_the_teams_have_come_still_gets_a_match()
    {
        Begin(setup: match =>
        {
            Allow(match, opponentPlaysOn: true);
            Pass(0.02); // they are on their way
            Assert.False(match.finishedSpawningPlayers);
            GoAway(25);
        });
        Assert.True(Until(() => Match.gameState == GameState.kickoff));
        Assert.Equal((0, 0), (Game.Team1Score, Game.Team2Score));
    }

    [Fact]
    public void The_match_can_end_meanwhile_and_then_offers_no_other()
    {
        PlayWithAbsences(opponentPlaysOn: true);
        GoAway(10_000);
        Assert.True(Game.MatchEnded);
        Assert.Same(Match.team2, Game.winners);
        Assert.False(ResultsOfferAnother());

        Match.ResetGame();
        LetPlay();
        (Game.Team1Score, Game.ElapsedMatchTime) = (6, Game.MatchTime);
        Assert.True(ResultsOfferAnother());
    }

    private bool ResultsOfferAnother()
    {
        Assert.True(Until(() => World.Scenes.Find(MatchEndScene.Name) is not null));
        Pass(0.1);
        var offered = World.FindComponents<Label>().Exists(label => label.Text == "PLAY AGAIN");
        World.Scenes.Unload(MatchEndScene.Name);
        return offered;
    }

    [Fact]
    public void A_tie_leads_to_sudden_death()
    {
        PlayWithAbsences(opponentPlaysOn: true);
        Game.ElapsedMatchTime = Game.MatchTime - 5;
        GoAway(9); // too short for a score
        Assert.True(Game.SuddenDeath);
        Pass(2);
        Assert.Equal(GameState.playing, Match.gameState);
    }
}
