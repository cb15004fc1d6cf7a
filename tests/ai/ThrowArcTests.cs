using FumbleStar;

namespace Tests;

/// <summary>Foreseeing where a throw comes down, for those who aim and for those who see it shown.</summary>
public class ThrowArcTests : ActionFixture
{
    [Theory]
    [InlineData(false, 0.05f, 50)]
    [InlineData(false, 0.4f, 30)]
    [InlineData(false, 0.8f, 90)]
    [InlineData(true, 0.4f, 90)]
    [InlineData(true, 1, 50)]
    [InlineData(true, 3.4f, 20)] // so long that the ball burns
    public void AThrowLandsWhereAimingHasForeseenIt(bool team2, float seconds, int ballControl)
    {
        var player = Field.AddPlayer(team2 ? 14 : -14, team2, new Player { BallControl = ballControl });
        Pass(0.1);
        var ball = GiveBall(player);
        player.ChargingThrow();
        player.StartChargingLongThrow();
        Pass(seconds);
        var foreseen = ThrowArcRendererController.LandingOf(player).X;
        player.Throw();
        var landed = float.NaN;
        ball.OnBallHitGround += () => landed = float.IsNaN(landed) ? ball.rb.Position.X : landed;
        Pass(4);
        Assert.Equal(foreseen, landed, 0.3f);
    }
}
