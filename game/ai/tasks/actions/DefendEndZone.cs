namespace FumbleStar;

/// <summary>Stays in an area in front of its own end zone, and faces forwards. The area is longer while the ball is far away.</summary>
public sealed class DefendEndZone : DefencePostTask
{
    public Shared<float> defencePositionOffset = 0; // distance from the end zone to the middle of the area that the character guards

    protected override TaskResult Play()
    {
        var middle = OwnEndX + defencePositionOffset * thisPlayer.forward.Sign();
        var direction = DirectionTo(middle, offset + tolerance + RangeAdjustment);
        var isStuck = direction is not null && !thisPlayer.inputController.CanRun();
        if (direction is null) thisPlayer.StopRun();
        else if (!isStuck) thisPlayer.Run(direction.Value);
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        return ToResult(!isStuck);
    }
}
