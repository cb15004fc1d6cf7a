namespace FumbleStar;

/// <summary>Where the ball is; at 0 when there is none.</summary>
public sealed class GetBallPosition : ConditionalTask
{
    public Shared<float> storeValue = 0, ballHeight = 0;

    protected override TaskResult Play()
    {
        var place = Ball?.rb.Position ?? default;
        (storeValue.Value, ballHeight.Value) = (place.X, place.Y);
        return Answer(Ball is not null);
    }
}
