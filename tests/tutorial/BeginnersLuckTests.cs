using FumbleStar;

namespace Tests;

/// <summary>How opponents treat somebody who has never played.</summary>
public sealed class BeginnersLuckTests : MatchFixture
{
    [Theory]
    [InlineData(0, 18, true)]
    [InlineData(12, 6, false)]
    public void Whoever_leads_a_newcomer_falls_before_his_goal(int own, int theirs, bool falls)
    {
        BeginPlay();
        Match.Object.AddComponent<BeginnersLuck>();
        (Game.Team1Score, Game.Team2Score) = (own, theirs);
        var lost = 0;
        for (var attack = 0; attack < 6; attack++)
        {
            var runner = Match.Player2Characters[0];
            Ball.LeaveOwner();
            runner.anchorRigidbody.Position = runner.anchorRigidbody.Position with { X = 12 };
            Pass(0.2);
            GiveBall(runner);
            runner.anchorRigidbody.Position = runner.anchorRigidbody.Position with { X = -10 };
            Pass(0.2);
            if (Ball.Owner != runner && runner.isRagdolling) lost++;
            Assert.True(Until(() => runner.IsAnimated && !runner.isRagdolling, atMost: 6));
        }
        Assert.Equal(falls, lost > 2);
        if (!falls) Assert.Equal(0, lost);
    }
}
