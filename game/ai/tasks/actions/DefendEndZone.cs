namespace FumbleStar;

/// <summary>Keeps to a stretch before the own end zone, which the ball makes longer or shorter, and looks out into the field.</summary>
public sealed class DefendEndZone : DefencePostTask
{
    public Shared<float> defencePositionOffset = 0; // how far from the end zone its middle lies

    protected override TaskResult Play()
    {
        var middle = OwnEndX + defencePositionOffset * thisPlayer.forward.Sign();
        var way = WayTo(middle, offset + tolerance + RangeAdjustment);
        var stuck = way is not null && !thisPlayer.inputController.CanRun();
        if (way is null) thisPlayer.StopRun();
        else if (!stuck) thisPlayer.Run(way.Value);
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        return Answer(!stuck);
    }
}
