namespace FumbleStar;

/// <summary>
/// Shows a pass on the chalkboard. The ball flies in an arc, and ends at about the height of the throwing hand. A dashed line below marks
/// its path.
/// </summary>
public sealed class PlayThrowArrowView : InterfaceComponent
{
    private const float velocity = 1.7f, angle = 14 * Angles.ToRadians, g = 9.81f;
    private const float HandAhead = 72; // pixels from the player's middle to the throwing hand

    private static readonly Vector2 hand = new(20, 100), end = new(566, 92); // ends of the dashed line, in pixels from the upper left

    private Image way = null!;
    private RectTransform ball = null!;

    public static PlayThrowArrowView AddTo(DrawnPart thrown) => thrown.Object.AddComponent<PlayThrowArrowView>(arrow =>
    {
        (arrow.way, arrow.ball) = (thrown.Picture("way"), thrown.Picture("ball").RectTransform);
        arrow.way.Style = ImageStyle.FilledHorizontal;
    });

    /// <param name="share">Share of the throw to draw, from 0 to 1.</param>
    /// <param name="room">Pixels to the end of the field, beyond which the ball doesn't fly.</param>
    public void Draw(float share, float room)
    {
        Object.SetActive(true);
        share *= MathF.Min(1, (room - HandAhead) / end.X);
        way.FillAmount = share;
        var place = Vector2.Lerp(hand, end, share);
        var maxDistance = velocity * velocity * MathF.Sin(2 * angle) / g;
        ball.AnchoredPosition = new Vector2(place.X, CalculateArcPoint(share, maxDistance).Y * (end.X - hand.X) / maxDistance - place.Y);
    }

    private static Vector2 CalculateArcPoint(float t, float maxDistance)
    {
        var (x, forward) = (t * maxDistance, velocity * MathF.Cos(angle));
        return new Vector2(x, x * MathF.Tan(angle) - g * x * x / (2 * forward * forward));
    }
}
