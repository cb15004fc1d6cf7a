namespace FumbleStar;

/// <summary>Stays within a stretch in front of the own end zone, whose length changes with the ball, and faces the field.</summary>
public sealed class DefendEndZone : DefencePostTask
{
    public Shared<float> defencePositionOffset = 0; // distance of the stretch's middle from the end zone

    protected override TaskResult Play()
    {
        var middle = OwnEndX + defencePositionOffset * thisPlayer.forward.Sign();
        var way = WayTo(middle, offset + tolerance + RangeAdjustment);
        var stuck = way is not null && !thisPlayer.inputController.CanRun();
        if (way is null) thisPlayer.StopRun();
        else if (!stuck) thisPlayer.Run(way.Value);
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        return ToResult(!stuck);
    }
}
