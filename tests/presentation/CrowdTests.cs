using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Who comes to the stands, and when they rise.</summary>
public sealed class CrowdTests : MatchFixture
{
    private static readonly CrowdGroup Plain = new(), Rare = new() { maxInstances = 2, normal = new Sprite[1] };

    private static SpriteCrowdController AddBlock(int rows, int columns, params CrowdGroup[] groups) =>
        new SceneObject("Seats").AddComponent<SpriteCrowdController>(block =>
        {
            (block.rowCount, block.columnCount, block.columnXSpacing, block.drawOnStart) = (rows, columns, 1, true);
            block.crowdModel = new CrowdModel { crowdGroups = [.. groups] };
            block.seatTemplate = new Template("Seat", seat => seat.AddComponent<CrowdRenderer>(fan => fan.spriteRenderer = seat.AddComponent<SpriteRenderer>()));
        });

    [Theory]
    [InlineData(12, 37, 44)]
    [InlineData(1, 35, 4)]
    [InlineData(1, 25, 2)]
    [InlineData(1, 0, 0)]
    public void As_many_seats_are_taken_as_the_stadium_is_full(int rows, int fill, int taken)
    {
        var block = AddBlock(rows, 10, Plain);
        block.fillPercentage = fill;
        World.Frame(0);
        Assert.Equal((rows * 10, taken), (block.Seats.Count, block.Seats.Count(seat => seat.Object.ActiveSelf)));
    }

    [Fact]
    public void Rare_people_come_once_for_the_whole_stadium()
    {
        new SceneObject("Crowd").AddComponent<CrowdController>();
        SpriteCrowdController[] blocks = [AddBlock(4, 10, Rare, Plain), AddBlock(4, 10, Rare, Plain)];
        World.Frame(0);
        Assert.Equal(Rare.maxInstances, blocks.SelectMany(block => block.Seats).Count(seat => ReferenceEquals(seat.normalSprites, Rare.normal)));
    }

    [Fact]
    public void People_rise_for_a_long_pass_and_sit_down_again_even_where_they_must_be_silent()
    {
        SpriteCrowdController block = null!;
        BeginPlay(setup: _ =>
        {
            block = AddBlock(1, 3, Plain);
            new SceneObject("Crowd").AddComponent<CrowdController>().Object.AddComponent<CrowdExcitement>();
        });
        CrowdController.instance!.SetSoundActive(false);
        (Ball.inThrow, Ball.ThrowPosX) = (true, Ball.rb.Position.X - 10);
        Pass(0.05);
        Assert.Equal(CrowdGroup.CrowdState.Cheering, block.currentState);
        Ball.inThrow = false;
        Pass(3);
        Assert.Equal(CrowdGroup.CrowdState.Normal, block.currentState);
    }
}
