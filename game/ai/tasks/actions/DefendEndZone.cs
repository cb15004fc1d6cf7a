namespace FumbleStar;

/// <summary>Stays within a stretch in front of the own end zone, whose length changes with the ball, and faces the field.</summary>
public sealed class DefendEndZone : DefencePostTask
{
    public Shared<float> defencePositionOffset = 0; // distance of the stretch's middle from the end zone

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
