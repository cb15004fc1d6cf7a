/*
 * Plays matches under the eyes of a ResultComparison or an OpponentComparison and checks what they
 * report. Run advances the match in steps and calls OnTick after each, which is how a comparison
 * follows the play. The tests then alter statistics, pay or the announced opponent by hand, so
 * that these may no longer agree with it. The match begins before Start, and ticks must pass
 * between two events that the comparison should tell apart.
 */
using Engine;
using FumbleStar;
using Tools;

namespace Tests;

/// <summary>The monkey test's checks of statistics, pay and opponents report faults, and only those.</summary>
public sealed class ResultComparisonTests : MatchFixture
{
    private readonly List<string> reports = [];

    /// <summary>
    /// Looked up at each use, so it needs a match that has begun.
    /// </summary>
    private static PlayerController Own => Match.Player1Characters[0];
    private static PlayerController Theirs => Match.Player2Characters[0];

    /// <summary>
    /// Passes no server records, so it suits only comparisons that do without them.
    /// </summary>
    private T Start<T>() where T : ServerComparison, new()
    {
        var comparison = new T();
        comparison.BeginSession(World, null!, reports.Add);
        return comparison;
    }

    private void Run(ServerComparison comparison, double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.1)
        {
            AdvanceTime(0.1);
            comparison.OnTick();
        }
    }

    /// <summary>
    /// The words are the start of the expected report. The actions run later, when a match exists,
    /// and count something that the play doesn't contain.
    /// </summary>
    public static TheoryData<string, Action> WrongStatistics => new()
    {
        { "own tackles", static () => Count(MatchEventType.CompletedTackle, Own) },
        { "own completed passes", static () => Count(MatchEventType.CompletedPass, Own) },
        { "the opponent's interceptions", static () => Count(MatchEventType.Interception, Theirs) },
        { "the opponent's touchdowns", static () => Count(MatchEventType.Touchdown, Theirs) },
        { "own field goals", static () => Count(MatchEventType.FieldGoal, Own) },
        { "own rush yards", static () => Match.Team1RushYards[Own.player!] += 40 },
        { "own points", static () => Game.Team1Score++ },
    };

    /// <summary>Counts an event five times, as the observer may be uncertain about a few.</summary>
    private static void Count(MatchEventType type, PlayerController player)
    {
        for (var time = 0; time < 5; time++) Match.AddMatchEvent(type, player);
    }

    /// <summary>The computer plays for both teams. After half a minute, something is counted that hasn't happened.</summary>
    [Theory]
    [MemberData(nameof(WrongStatistics))]
    public void Statistics_that_differ_from_the_play_are_reported(string words, Action fault)
    {
        Begin(setup: static match => (match.spectateMode, match.stopTeam1Ai, match.stopTeam2Ai) = (true, false, false));
        var comparison = Start<ResultComparison>();
        Run(comparison, 30);
        // Thirty seconds of real play must agree with the statistics first, so that the one report
        // below comes from the fault.
        Assert.Empty(reports);
        fault();
        Run(comparison, 0.5);
        Assert.StartsWith(words, Assert.Single(reports));
    }

    /// <summary>The match once counted rush yards in whole frames. At ten frames a second, that could add or lose a fifth.</summary>
    [Fact]
    public void Statistics_are_right_at_ten_frames_a_second()
    {
        Begin(setup: static match => (match.spectateMode, match.stopTeam1Ai, match.stopTeam2Ai) = (true, false, false));
        var comparison = Start<ResultComparison>();
        for (var frame = 0; frame < 900; frame++)
        {
            World.RunFrame(Clock.LongestFrame);
            comparison.OnTick();
        }
        Assert.Empty(reports);
    }

    [Fact]
    public void An_opponent_who_catches_the_ball_dropped_for_a_drop_kick_intercepts_no_pass()
    {
        BeginPlay();
        var comparison = Start<ResultComparison>();
        GiveBall(Own);
        var dropKick = SpecialAbility.StartSpotKick(Own);
        Run(comparison, 0.2);
        Ball.LeaveOwner();
        Run(comparison, 0.1);
        dropKick.Cancel(); // nobody can catch the ball before
        // The ball goes from the user's player to nobody and then to an opponent, as with an
        // intercepted pass. The drop kick, seen in the ticks before, is what tells them apart.
        GiveBall(Theirs);
        Run(comparison, 0.3);
        Assert.Empty(reports);
    }

    /// <summary>The user picks up a coin and scores a touchdown, for which 8 cash is due.</summary>
    [Theory]
    [InlineData(1, 8, "")]
    [InlineData(1, 9, "9 cash was paid for touchdowns, but 8 is due")]
    [InlineData(0, 8, "1 coins were picked up, but 0 paid")]
    public void Wrong_pay_is_reported(int coins, int cash, string report)
    {
        BeginPlay();
        var comparison = Start<ResultComparison>();
        var coin = Coin.Drop(Own.anchorRigidbody.Position);
        Run(comparison, 0.2);
        coin.AutoCollect();
        Run(comparison, 1);
        ScoreTouchdown();
        Run(comparison, 0.2);
        Game.EndCurrentMatch((int)WinningTeam.Player1);
        // The total always matches its parts, 6 + 8 = 14 or 6 + 9 = 15, so that a report can come
        // only from the coins or the cash for touchdowns.
        Match.userMatchStats =
            new UserMatchStats { XP = 1, PointsCoins = coins, PointsCash = 6, TouchdownsCash = cash, TotalCash = 6 + cash };
        Run(comparison, 0.5);
        Assert.Equal(report, string.Join('\n', reports));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Another_opponent_than_the_named_one_is_reported(bool isWrong)
    {
        BeginPlay(GameType.Knockout);
        var comparison = Start<OpponentComparison>();
        comparison.OnTick();
        Game.EndCurrentMatch((int)WinningTeam.Player2);
        var panel = Widgets.Box(Canvas.Create("Result").Transform, "next-opponent");
        // The panel names either nobody in the match or its present second team, which also plays
        // in the next match after the reset.
        Widgets.Text(panel, isWrong ? "SOMEBODY ELSE" : $"{Match.team2!.FirstName}\n{Match.team2.SecondName}", 40).Object.Name = "team";
        // The panel must be read before the reset; the tick after the kick-off compares the name
        // with the team that has come.
        comparison.OnTick();
        Match.ResetGame();
        SkipKickOff();
        comparison.OnTick();
        Assert.Equal(isWrong, reports.Count > 0);
    }
}
